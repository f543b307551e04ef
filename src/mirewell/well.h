// The two wells. The Mirewell holds the artifacts, the rear one the equipment, and both keep the same rules: stones
// draw something that the player does not own yet, more stones raise it, and a restoration gives all of them back.
//
//   if (const auto drawn = co_await artifactWell().draw(random)) co_await artifactWell().upgrade(drawn->number);
//
// Each operation pays, changes the records and has them saved; it changes nothing when it cannot be paid.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "economy/cost_curve.h"
#include "economy/currency.h"
#include "engine/random.h"
#include "engine/task.h"

namespace mirewell {

constexpr std::array<std::string_view, 4> wellRanks{"S", "A", "B", "C"};

// An artifact or a piece of equipment, as it is at this moment.
struct WellItem {
  int number = 0;
  std::string name, rank, picture;
  bool owned = false;
  int level = 0, highestLevel = 0;
  int64_t invested = 0;   // stones spent on its levels
  std::string effect;     // what it does now, as a sentence
  std::string nextValue;  // "4%"; empty at the highest level
  std::string wearer = {};
};

class Well {
 public:
  struct Terms {
    std::string label;  // in the books: "Artifact" pays for "ArtifactRestoration"
    CostCurve draw;     // by the number owned
    std::array<CostCurve, wellRanks.size()> upgrades;
    int64_t (*crystals)(int others);  // of a restoration, by how many stay with the player
  };
  explicit Well(Terms terms) : terms_(std::move(terms)) {}
  virtual ~Well() = default;

  virtual std::vector<WellItem> items() const = 0;  // owned or not, by number, and so by rank
  std::vector<WellItem> owned() const;
  int ownedCount() const { return static_cast<int>(owned().size()); }
  std::optional<WellItem> ownedItem(int number) const;

  // In percent, for the next draw. Ranks that are used up leave their share to the others.
  std::array<float, wellRanks.size()> chances() const;
  std::optional<int64_t> drawPrice() const;  // none when nothing is left
  Task<std::optional<WellItem>> draw(Random& random) const;

  std::optional<int64_t> upgradePrice(const WellItem& item) const;  // none at the highest level
  Task<bool> upgrade(int number) const;

  Amount restorationFee() const;               // a dragon sand or crystals, as the player has chosen
  int64_t refund(const WellItem& item) const;  // the price of the last draw, and all that was invested
  Task<bool> restore(int number) const;

 protected:
  virtual void win(int number) const = 0;
  virtual void raise(int number, int price) const = 0;
  virtual void giveBack(int number) const = 0;

 private:
  Terms terms_;
};

const Well& artifactWell();
const Well& equipmentWell();

// Whether the player has come deep enough to turn the Mirewell over.
bool rearWellReached();

}  // namespace mirewell
