// What a player does with stones and blue stones: the two wells, equipment, gems, and the rear party's frames.
#include "habits.h"
#include "mirewell/forge.h"
#include "mirewell/outfit.h"
#include "mirewell/well.h"
#include "party/rear_frames.h"
#include "records/party_member.h"
#include "shop/special_offers.h"
#include "wishes.h"

namespace mirewell {
namespace {

// A level has to be much cheaper than something new.
void wishAt(const Well& well, Regular& player, Wishes& wishes) {
  // The weight of a draw among the wishes, against 1 for an upgrade.
  constexpr double levelsADraw = 6;
  if (const auto price = well.drawPrice()) {
    // The action runs after this function has returned. What it captures by reference is the well
    // and the player, which belong to the callers, and no local variable.
    wishes.push_back({"Mirewell", {{Currency::Stone, *price}}, levelsADraw, [&] {
                        return atOnce(well.draw(player.random)).has_value();
                      }});
  }
  for (const WellItem& item : well.owned()) {
    if (const auto price = well.upgradePrice(item)) {
      // Keeps the item's number, since the item itself belongs to this loop.
      wishes.push_back({"Mirewell", {{Currency::Stone, *price}}, 1, [&well, number = item.number] {
                          return atOnce(well.upgrade(number));
                        }});
    }
  }
}

// For each kind of piece that lies about, the first who has no frame for it.
void wishForFrames(Wishes& wishes) {
  const std::vector<CharacterModel*> chosen = fighters();
  for (size_t frame = 0; frame < equipmentFrameCount; ++frame) {
    const auto open = [frame](const CharacterModel* c) { return c->equipmentFrameUnlocked[frame]; };
    const auto next = std::ranges::find_if_not(chosen, open);
    // With three pieces and three open frames nobody needs another; a fourth piece makes the wish
    // for the next fighter in line. Nothing is wished once all fighters have the frame.
    if (next == chosen.end() || std::ssize(wardrobe(**next, frame)) <= std::ranges::count_if(chosen, open)) continue;
    std::vector<Amount> price = outfitFramePrice(**next);
    if (price.empty()) continue;
    // Copies the pointer out of the iterator, because the list it points into ends with this
    // function.
    wishes.push_back(
        {"Mirewell", std::move(price), 2, [c = *next, frame] { return atOnce(unlockOutfitFrame(*c, frame)); }});
  }
}

// The first member's wardrobe stands for everyone's, so the party must not be empty. A piece moves
// on only when it is really worn: a fighter who cannot take it leaves it to the next one.
void dealOutPieces(size_t frame) {
  const std::vector<int> pieces = wardrobe(*party().front(), frame);
  auto piece = pieces.begin();
  for (CharacterModel* c : fighters()) {
    if (piece != pieces.end() && wearPiece(*c, *piece)) ++piece;
  }
}

void dealOutGems(size_t kind) {
  // Everybody gives up their gem first, including companions who have left the party, so that all
  // gems are free to be dealt out. The fighters then choose in their order, each taking the best
  // rank that wearGem accepts.
  for (CharacterModel* c : companions()) takeOffGem(*c, kind);
  for (CharacterModel* c : fighters()) {
    for (const GemRank rank : gemRanksBestFirst) {
      if (wearGem(*c, {kind, rank})) break;
    }
  }
}

void wishForGems(Regular& player, Wishes& wishes) {
  constexpr int ten = 10;
  // Batches forged so far decide both the kind and the weight. After 30 gems batches is 3: the
  // next wish is for kind 3, or starts over if there are no more kinds, and weighs 1/4. So the
  // kinds take turns, and each further batch is less urgent than the one before.
  const int64_t batches = saved<OthersData>().totalForgeCount / ten;
  wishes.push_back({"Mirewell", {forgePrice(ten)}, 1 / static_cast<double>(batches + 1), [&player, batches] {
                      const size_t kind = static_cast<size_t>(batches) % gemKinds.size();
                      const bool forged = !atOnce(forgeGems(kind, ten, player.random)).empty();
                      raiseForgeLevel();
                      return forged;
                    }});
  for (size_t kind = 0; kind < gemKinds.size(); ++kind) {
    for (const GemRank rank : gemRanksBestFirst) {
      const Gem gem{kind, rank};
      if (rank == GemRank::D || !canFuse(gem)) continue;
      const FusionPrice price = fusionPrice(rank);
      wishes.push_back({"Mirewell", {price.material, price.gold}, 1, [gem] { return atOnce(fuseGem(gem)); }});
    }
  }
}

bool buyRearFrame() {
  // The outcome is read from the number of open frames, as launch hands nothing back that is used
  // here.
  const int before = saved<PartyMember>().openRearFrames();
  launch(buyNextRearFrame());
  return saved<PartyMember>().openRearFrames() > before;
}

bool buyCompanion() {
  // The ticket is used only if the purchase went through, and goes to the last of the candidates,
  // of whom there must be at least one.
  return atOnce(buy(SpecialOffer::SelectTicket)) && atOnce(useSelectTicket(selectTicketCandidates().back()->name));
}

}  // namespace

void wishAtTheWells(Regular& player, Wishes& wishes) {
  wishAt(artifactWell(), player, wishes);
  // Until then only artifacts are wished for; equipment and the frames that hold it come together.
  if (!rearWellReached()) return;
  wishAt(equipmentWell(), player, wishes);
  wishForFrames(wishes);
}

void wishForBlueStoneGoods(Regular& player, Wishes& wishes) {
  if (!rearDungeonIsOpen()) return;
  wishForGems(player, wishes);
  if (const auto price = priceOfNextRearFrame()) {
    wishes.push_back({"Growth", {{Currency::BlueSpriteStone, *price}}, 2, buyRearFrame});
  }
  if (!isTaken(SpecialOffer::SelectTicket)) {
    wishes.push_back({"Exchange", {priceOf(SpecialOffer::SelectTicket)}, 2, buyCompanion});
  }
}

// All is dealt out anew, since the parties change.
void dress(Regular&) {
  // All pieces come off before any is dealt out. Otherwise one still worn by somebody outside the
  // party, or by a later fighter, would not be free for its new owner.
  for (const WellItem& piece : equipmentWell().owned()) takeOffPiece(piece.number);
  for (size_t frame = 0; frame < equipmentFrameCount; ++frame) dealOutPieces(frame);
  // Before the first forging, gems are left alone.
  if (saved<OthersData>().totalForgeCount == 0) return;
  for (size_t kind = 0; kind < gemKinds.size(); ++kind) dealOutGems(kind);
}

}  // namespace mirewell
