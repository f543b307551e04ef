// How artifacts, equipment and gems look in every list and window: scenes/mirewell/tile.xml and item.xml.
#pragma once

#include <string>

#include "engine/object.h"
#include "mirewell/gems.h"
#include "mirewell/well.h"

namespace mirewell {

// Without a rank the tile is an empty frame, and the picture its pale sign.
void showItemTile(Object& within, const std::string& picture, const std::string& rank, const std::string& wearer = {});
void showGemTile(Object& within, Gem gem);
// The tile with name, level and effect beside it.
void showWellItem(Object& within, const WellItem& item);

Colour lightOfRank(const std::string& rank);
std::string gemPicture(Gem gem);
std::string gemEffectText(Gem gem);
std::string gemCountText(int count);

}  // namespace mirewell
