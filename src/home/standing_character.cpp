/*
 * Shows the chosen figure and lets it speak, runs the window that chooses it or the trainees, and
 * hides the interface on request. Choices are written to the saved records first; Sprite_Controll
 * then reads them back through standingAtHome, draws the figure and starts its lines. The window
 * passes a standing character or skin to Standing_Chara_Change, and a trainee to the training
 * list. UIVisibilityManager works apart from these and keeps just the wish to see the words.
 */
#include "home/standing_character.h"

#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "frame/character_tile.h"
#include "frame/volume.h"
#include "home/trainees.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// The usual accent size of 20 becomes 36.
constexpr float lettersPerSize = 1.8f;
constexpr float wordsBelowFeet = 200;  // there is room for that only without the buttons
constexpr double secondsBetweenLevels = 0.2;

std::string pictureOfPerson(const std::string& name) {
  if (name == christmasSkin2022) return "skin_VavadChristmas2022";
  const CharacterRow* character = characterRow(name);
  return character ? picture("stand", *character) : "";
}

struct SkinEntry {
  std::string name, face;
};
// The order matters: a tapped row's index is looked up in a list built here anew.
std::vector<SkinEntry> skinEntries() {
  std::vector<SkinEntry> entries;
  if (saved<ShopData>().is_VavadChristmasSkin2022_Purchased) {
    entries.push_back({christmasSkin2022, "face_VavadChristmas2022"});
  }
  for (const Skin skin : ownedSkins(saved<SkinData>())) entries.push_back({skinRow(skin).name, skinRow(skin).face});
  return entries;
}

}  // namespace

// --- the figure ------------------------------------------------------------------------------------------------------

// Coming back from another screen does not begin the lines again.
void Standing_Chara_Change::onEnable() {
  const Standing now = standingAtHome(saved<OthersData>(), saved<SkinData>());
  // The record may have changed while this was disabled. If name and level are the same, walker_
  // keeps its place.
  if (now.name != standing_.name || now.level != standing_.level) Sprite_Controll();
}

void Standing_Chara_Change::selectCharaName(const std::string& name) {
  // Must come before Sprite_Controll, which takes the name from the record.
  saved<OthersData>().standingCharaName = name;
  Sprite_Controll();
  saveSoon();
}

void Standing_Chara_Change::Sprite_Controll() {
  standing_ = standingAtHome(saved<OthersData>(), saved<SkinData>());
  const std::string person = pictureOfPerson(standing_.name), level = levelText(standing_.level);
  const bool skin = standing_.skin.has_value();
  showSkin(*skin_, standing_.skin.value_or(Skin{}), standing_.level);
  present(object(), {{"standing_Character", person},
                     {"standing_Character_Blink", person.empty() ? "" : person + "_blink"},
                     {"skinTopBG_Sprite", standing_.name == christmasSkin2022},
                     {"homePetals", !skin && standing_.name != christmasSkin2022},
                     {"button_SkinLevelChange", skin},
                     {"button_SkinLevelChangeHideUIHome", skin},
                     {"skinLevel_TMP", level},
                     {"skinLevelHideUI_TMP", level}});
  // The walker goes back before the words change, so a new figure or level opens with its first
  // line.
  walker_.restart();
  Button_Chara_Words_Change();
}

void Standing_Chara_Change::Button_Chara_Words_Change() {
  // The last voice stops first, even when the new line has none or there are no lines.
  silence();
  const LineSet* set = linesOf(standing_, saved<CharacterData>());
  // Leaves the text size and the walker as they are.
  if (!set) return words_->set("……。");
  const auto [text, accent, voice] = walker_.next(*set);
  words_->set(text);
  words_->setSize(accent.size * lettersPerSize);
  part<Animator>(object(), "charaWordsFrame").restart("homeWordsPop");
  speak(voice, accent.volume);
}

void Standing_Chara_Change::Button_SkinChange() {
  // Taps within 0.2 seconds of the last accepted one are dropped, as is a tap when no skin stands.
  if (!standing_.skin || world().clock.gameSeconds() < nextLevelChange_) return;
  nextLevelChange_ = world().clock.gameSeconds() + secondsBetweenLevels;
  // Steps on from the level on display. Sprite_Controll then reads the new one from the record.
  saved<OthersData>().skinHomeLevels[static_cast<size_t>(*standing_.skin)] =
      nextHomeLevel(standing_.level, saved<SkinData>().level(*standing_.skin));
  Sprite_Controll();
  saveSoon();
}

void Standing_Chara_Change::speak(const std::string& voice, float volume) {
  // Kept so that silence can stop it later; an empty name means that there is nothing to stop.
  voice_ = voice;
  if (voice_.empty()) return;
  // Set before playing, so the sound begins at the accent's volume. The voice must be the name of
  // a sound group for this.
  setVolumeShare(voice_, volume);
  world().sounds->play(voice_);
}

void Standing_Chara_Change::silence() {
  // Emptying voice_ in the same step makes a second call do nothing.
  if (!voice_.empty()) world().sounds->stop(std::exchange(voice_, ""));
}

// --- choosing --------------------------------------------------------------------------------------------------------

void HomeCharaChangeWindowDirector::turnTo(std::optional<Scarecrow> place) {
  // Remembered for onEnable, which opens the window at the same tab again, and for
  // Button_CharaName_Send, which decides by it.
  place_ = place;
  part<Plate>(object(), "button_StandingChara").setLook(place ? "tab" : "tabOn");
  for (const Scarecrow scarecrow : allScarecrows) {
    Object& tab = part(object(), std::string("button_TrainingChara_") + framePositions[static_cast<size_t>(scarecrow)]);
    // A scarecrow that is not bought has rank 0 and gets no tab.
    tab.show(rankOf(saved<ScarecrowNewData>(), scarecrow) > 0);
    // An empty place equals no scarecrow, so all three look unselected while the standing
    // character is chosen.
    tab.get<Plate>()->setLook(place == scarecrow ? "tabOn" : "tab");
  }
  const auto skins = skinEntries();
  skins_->fill(skins.size(), [&](Object& row, size_t i) {
    row.standFor(skins[i].name);
    present(row, {{"skinFace", skins[i].face}, {"skinName", skins[i].name}});
  });
  skins_->object().show(!place && !skins.empty());
  present(object(), {{"homeCharaHint", place ? "かかしの前で訓練する仲間を選んでください。"
                                             : "ホームに立てるのは、ユイナと★4以上の仲間です。"}});
  // The place is captured by value, since the filter may be used after this call has returned.
  // With a scarecrow chosen everyone passes; otherwise a character needs lines for home.
  list_->setMembers([place](const CharacterModel& character) { return place || canStandAtHome(character); });
  list_->Initialize_RemoveAllSort();
}

void HomeCharaChangeWindowDirector::Button_CharaName_Send() {
  const std::string name = characters_->row(characters_->tapped()).get<CharacterTile>()->character();
  object().hide();
  // No scarecrow chosen means the name is for the figure, which draws and saves by itself.
  if (!place_) return standing_->selectCharaName(name);
  pickTrainee(saved<OthersData>().trainingCharaNames, static_cast<size_t>(*place_), name);
  training_->showPlaces();
  saveSoon();
}

void HomeCharaChangeWindowDirector::Button_SkinName_Send() {
  object().hide();
  // Fits the tapped row as long as the owned skins are those that turnTo listed.
  standing_->selectCharaName(skinEntries()[skins_->tapped()].name);
}

// --- without buttons -------------------------------------------------------------------------------------------------

void UIVisibilityManager::showInterface(bool on) {
  showOwnParts(on);
  // The picture settings close both when the interface goes and when it returns.
  present(object(), {{"ItemUICanvas", on}, {"Under_Button_Canvas", on}, {"standing_Picture_Setting_Parent", false}});
}

void UIVisibilityManager::showOwnParts(bool on) {
  part(object(), "charaWordsPlace").place.shift.y = on ? 0 : wordsBelowFeet;
  present(object(), {{"homeInterface", on},
                     {"hideHomeUICanvas", !on},
                     {"charaWordsFrame", on || wordsWanted_},
                     {"button_HideCharaWords", wordsWanted_},
                     {"button_ShowCharaWords", !wordsWanted_}});
}

void UIVisibilityManager::chooseWords(bool on) {
  wordsWanted_ = on;
  // Redraws the view without buttons and leaves alone the canvases that showInterface switches.
  showOwnParts(false);
}

}  // namespace mirewell
