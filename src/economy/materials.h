// Camp materials as a price, beside the currencies of a bill:
//
//   if (co_await spendWithMaterials({.price = {gold}, .label = "BankUpgrade"}, level.materials) != Paid) co_return;
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/purse.h"

namespace mirewell {

struct CampAreaRow;

// Tables write it as {"name": "ベリル", "count": 40}. A price names a material once.
struct MaterialCount {
  std::string name;
  int64_t count = 0;
};
void fields(Fields& f, MaterialCount& material);

int64_t ownedMaterial(const std::string& name);  // 0 of one that nobody knows
bool ownsMaterials(const std::vector<MaterialCount>& price);
bool takeMaterials(const std::vector<MaterialCount>& price);  // all of them, or none. The caller saves
// Takes the bill and the materials, or nothing. Lapsed when a material is short.
Task<Payment> spendWithMaterials(Bill bill, std::vector<MaterialCount> materials);

std::string materialPicture(const std::string& name);
const CampAreaRow* areaOfMaterial(const std::string& name);  // where it is gathered
bool isReleased(const CampAreaRow& area);                    // of a row of the areas' table

// The rainbow crystals for what is missing of a material. None when nothing is, and when it is not for sale, as those
// of an area that is not released.
std::optional<int64_t> priceOfMissing(const MaterialCount& needed);
int64_t secondsToGatherMissing(const MaterialCount& needed);  // by someone who never leaves a point waiting
Task<Payment> buyMissing(MaterialCount needed);

}  // namespace mirewell
