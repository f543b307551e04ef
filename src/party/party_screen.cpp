/*
 * Connects taps on frames and on the character list with a Formation, which holds the hand and the
 * party's frames, and with the shared selection. A tap changes the formation first and then the
 * selection, whose follower redraws frames, buttons, profile and list. The frames and list entries
 * read the formation back in their own update() for locks and marks. While a growth window is
 * open, the hand is kept empty, so that a tap on a frame just selects.
 */
#include "party/party_screen.h"

#include <algorithm>

#include "characters/growth_steps.h"
#include "core/catalogue.h"

namespace mirewell {
namespace {

constexpr const char* answerToATap = "appear";

}  // namespace

// --- growth windows --------------------------------------------------------------------------------------------------

bool GrowthWindows::open() const {
  return std::ranges::any_of(object().children(), [](const auto& window) { return window->shown(); });
}

void GrowthWindows::closeAll() {
  for (const auto& window : object().children()) window->hide();
}

void GrowthWindows::close(const char* window) {
  // A name without a matching window is ignored.
  if (Object* found = object().find(window)) found->hide();
}

void HeartShortage::update() {
  const CharacterModel* character = selected->character();
  toHeartExchange->show(character && missingHearts(*character) > 0);
}

// --- the party -------------------------------------------------------------------------------------------------------

void Party_Formation_Director::awake() {
  // A selection leads to refresh() through this, which is why pick() and lookAtFrame() draw
  // nothing themselves.
  selected->follow(*this, [this] { refresh(); });
}

void Party_Formation_Director::turnTo(Formation::Side side) {
  formation_.turnTo(side);
  lookAtFrame();
}

void Party_Formation_Director::usePreset(size_t preset) {
  growthWindows->close("equipment_Parent");
  formation_.usePreset(preset);
  saveSoon();
  lookAtFrame();
}

void Party_Formation_Director::update() {
  const bool growing = growthWindows->open();
  removeParty->get<Button>()->setPressable(!growing);
  // Goes on just when a growth window is open and the hand is in use, so the buttons are not
  // redrawn at each update.
  if (!growing || !(formation_.picking() || formation_.removing())) return;
  formation_.emptyHand();
  refreshButtons();
}

void Party_Formation_Director::tapFrame(size_t frame) {
  update();  // a growth window may have opened in this very step
  if (formation_.tap(frame)) saveSoon();
  lookAtFrame();
}

void Party_Formation_Director::lookAtFrame() {
  // Needs a focused frame, since focus() is dereferenced. An empty frame selects the empty name,
  // which stands for nobody.
  selected->select(formation_.frames()[*formation_.focus()].value_or(""));
}

void Party_Formation_Director::pick(const std::string& character) {
  // The hand is filled before the selection changes, so that the redraw it sets off already sees
  // the picked character.
  formation_.pick(character);
  selected->select(character);
}

void Party_Formation_Director::RemovePartyCharacter() {
  formation_.toggleRemoving();
  // Called directly, because switching the removal mode leaves the selection as it is.
  refresh();
  removePartyText->restart(answerToATap);
}

void Party_Formation_Director::refresh() {
  refreshFrames();
  refreshButtons();
  const CharacterModel* character = selected->character();
  feature_Director->Get_CharaName(character ? character->characterName : "");
  list->refresh();
}

void Party_Formation_Director::refreshFrames() {
  const auto frames = formation_.frames();
  // Fills the rows of the side in use and leaves the other side's rows alone.
  auto& rows = formation_.side() == Formation::Side::Front ? frontFrames : rearFrames;
  rows->fill(frames.size(), [&](Object& row, size_t i) {
    const CharacterModel* member =
        lookUp(saved<CharacterData>().CharacterDatas, &CharacterModel::characterName, frames[i].value_or(""));
    // The index goes along so that the frame can name itself to tapFrame() later. Without a focus
    // the comparison is false for every frame, and all are greyed.
    row.get<CharaJoinParty>()->show(i, member, formation_.focus() == i);
  });
}

void Party_Formation_Director::refreshButtons() {
  const auto& buttons = formationButtons->children();
  for (size_t i = 0; i < buttons.size(); ++i) {
    const bool active = i == static_cast<size_t>(saved<PartyMember>().activePreset);
    buttons[i]->get<Plate>()->setLook(active ? "tabOn" : "tab");
  }
  removeParty->get<Plate>()->setLook(formation_.removing() ? "tabOn" : "tab");
  // Removing is asked first and so decides the hint even if a character is picked as well.
  hint->set(formation_.removing()  ? "外したい仲間をタップしてください"
            : formation_.picking() ? "入れたい枠をタップしてください"
                                   : "仲間を選んで枠へ。長押しで図鑑が開きます");
}

// --- frames and list -------------------------------------------------------------------------------------------------

void CharaJoinParty::show(size_t frame, const CharacterModel* member, bool focused) {
  frame_ = frame;
  object().get<CharacterTile>()->show(member);
  frameGrayout->show(!focused);
}

void CharaJoinParty::update() {
  // Frames count from 0: with 4 open, frames 0 to 3 are free and frame 4 onwards shows the unlock
  // button.
  button_Unlock->object().show(frame_ >= party->formation().openFrames());
  button_Unlock->setPressable(!growthWindows->open());
}

void Chara_Party_Organization::update() {
  const Formation& formation = party->formation();
  charaSelected_BlueFrame->show(formation.picked(character()));
  // The name is wrapped as a PartyFrame to compare it with the frames; an empty frame holds no
  // value and so equals no name.
  inPartyMark->show(std::ranges::count(formation.frames(), PartyFrame(character())) > 0);
}

void Chara_Party_Organization::CharacterSelectButton() {
  party->pick(character());
  characterCard->restart(answerToATap);
}

}  // namespace mirewell
