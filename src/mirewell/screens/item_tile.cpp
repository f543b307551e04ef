/*
 * Draws the tile shared by artifacts, equipment and gems, and turns the values of an item or gem
 * into the texts and picture names of its parts. showGemTile and showWellItem both end in
 * showItemTile, so a change there reaches every such tile. The rank letter picks plate and light
 * from one table, and an empty rank gives the empty frame.
 */
#include "mirewell/screens/item_tile.h"

#include "core/number_text.h"
#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {
namespace {

struct RankLook {
  std::string rank, plate, light;
};
// The last entry doubles as the answer for an unknown rank, so it has to stay last.
const RankLook& lookOf(const std::string& rank) {
  static const std::array<RankLook, 6> looks{{{"S", "rarity5", "gold"},
                                              {"A", "rarity4", "lilac"},
                                              {"B", "rarity3", "sky"},
                                              {"C", "rarity2", "mint"},
                                              {"D", "rarity1", "cream"},
                                              {"", "emptyItemFrame", "cream"}}};
  const RankLook* found = lookUp(looks, &RankLook::rank, rank);
  return found ? *found : looks.back();
}

}  // namespace

void showItemTile(Object& within, const std::string& itemPicture, const std::string& rank, const std::string& wearer) {
  within.standFor(itemPicture);
  // Null without a wearer or when the name has no row; both hide the small face.
  const CharacterRow* character = wearer.empty() ? nullptr : characterRow(wearer);
  part<Plate>(within, "itemTile").setLook(lookOf(rank).plate);
  present(within, {{"itemPicture", itemPicture},
                   {"itemRank", rank},
                   {"itemBadge", !rank.empty()},
                   {"itemWearer", character != nullptr},
                   {"itemWearerFace", character ? picture("face", *character) : ""}});
}

void showGemTile(Object& within, Gem gem) { showItemTile(within, gemPicture(gem), gem.row().rank); }

void showWellItem(Object& within, const WellItem& item) {
  showItemTile(within, item.picture, item.rank, item.wearer);
  present(within, {{"itemName", item.name},
                   {"itemEffect", item.effect},
                   {"itemLevel", levelText(item.level) + " / " + std::to_string(item.highestLevel)},
                   {"itemNext", item.nextValue.empty() ? "" : "次のLv. ▶ " + item.nextValue}});
}

// Dereferenced unchecked: the theme has to define each light named in the table.
Colour lightOfRank(const std::string& rank) { return *World::current().theme.colour(lookOf(rank).light); }

std::string gemPicture(Gem gem) { return "gem_" + gem.row().key; }

std::string gemEffectText(Gem gem) {
  // The cast drops any fraction of the effect, so 7.5 would read as 7%.
  return gemKinds[gem.kind].raises + std::to_string(static_cast<int>(gem.row().effectValue)) + "%上昇する";
}

std::string gemCountText(int count) { return numberText(count, Notation::Count); }

}  // namespace mirewell
