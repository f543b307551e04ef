// Questions whose price has camp materials in it. What is short can be bought with rainbow crystals, or gathered:
//
//   if (!co_await ask(withMaterials({.title = "銀行", .price = {gold}, .funds = Funds::Earned}, materials))) co_return;
//   if (co_await spendWithMaterials(bill, materials) != Paid) co_return;
//
// The way to an area is the operation "Button_GoTo" + its key. Who takes it has answered the question with no.
#pragma once

#include <vector>

#include "economy/materials.h"
#include "frame/question.h"

namespace mirewell {

// The question with its `needs` and `buyMissing`.
Question withMaterials(Question question, std::vector<MaterialCount> materials);

class LackMaterialScreenDirector : public Component {
 public:
  void open(std::vector<MaterialCount> needed);
  Task<> Button_Open_MaterialPurchaseConfirmationScreen();
  void Button_GoToAcquisition();
  ACTIONS(Button_Open_MaterialPurchaseConfirmationScreen, Button_GoToAcquisition)

 private:
  void showMissing();

  std::vector<MaterialCount> missing_;
  Wired<Rows> rows_{this, "lackMaterials"};
  Wired<Object> question_{this, "questionWindow"};
};
COMPONENT(LackMaterialScreenDirector);

}  // namespace mirewell
