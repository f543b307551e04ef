/*
 * Turns the three tutorial tables into scripts and ties the flag names in them to stored bools.
 * Loading checks the names, so the functions below look flags up without a check of their own. A
 * script is due while its read flag is unset and its floor has been reached; once it is told,
 * markRead sets the flag, pays a gift that is still open and asks for a save. The gift has a flag
 * of its own, because it may be paid in the midst of the dialogue, before the script counts as
 * read.
 */
#include "tutorials/scripts.h"

#include <algorithm>
#include <map>

#include "core/tables.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

template <class Record>
std::function<bool&()> kept(bool Record::*flag) {
  // The record is asked for at the call, so building the map touches no saved data. Without the
  // `bool&` return type the lambda would hand out a copy, and marks would be set on that.
  return [flag]() -> bool& { return saved<Record>().*flag; };
}

// The keys must match the flag names in the JSON tables letter for letter. A script that names a
// flag without an entry here fails the check in readScripts.
const std::map<std::string, std::function<bool&()>> flags{
    {"is_ReadTutorial_BeginningPart", kept(&OthersData::is_ReadTutorial_BeginningPart)},
    {"is_ReadTutorial_HomePart", kept(&OthersData::is_ReadTutorial_HomePart)},
    {"is_PaidTutorial_HomePart", kept(&OthersData::is_PaidTutorial_HomePart)},
    {"is_ReadTutorial_DungeonAttackPart", kept(&OthersData::is_ReadTutorial_DungeonAttackPart)},
    {"is_ReadTutorial_PartyPart", kept(&OthersData::is_ReadTutorial_PartyPart)},
    {"is_ReadTutorial_MirewellPart", kept(&OthersData::is_ReadTutorial_MirewellPart)},
    {"is_ReadTutorialRearMirewellPart", kept(&OthersData::is_ReadTutorialRearMirewellPart)},
    {"is_ReadTutorial_RearDungeonPart", kept(&OthersData::is_ReadTutorial_RearDungeonPart)},
    {"is_ReadTutorial_RearPartyPart", kept(&OthersData::is_ReadTutorial_RearPartyPart)},
    {"is_ReadTutorial_FoodProductionStartingPart", kept(&OthersData::is_ReadTutorial_FoodProductionStartingPart)},
    {"is_ReadTutorial_FoodTabPart", kept(&OthersData::is_ReadTutorial_FoodTabPart)},
    {"is_ReadTutorial_ExpeditionPart", kept(&OthersData::is_ReadTutorial_ExpeditionPart)},
    {"is_ReadTutorial_WorldMapPart", kept(&OthersData::is_ReadTutorial_WorldMapPart)},
    {"is_ReadTutorial_TDPart", kept(&OthersData::is_ReadTutorial_TDPart)},
    {"is_TutorialRead", kept(&TotalWarData::is_TutorialRead)},
    {"is_Floor1000StoryRead", kept(&DungeonAttackData::is_Floor1000StoryRead)},
};

// Lines under one heading are one page.
void numberPages(std::vector<DialogueLine>& lines) {
  // Two passes, since the total must be known before the first label is written. Speakers A, A, B
  // become 1/2, 1/2 and 2/2.
  std::vector<std::string> headings;
  for (const DialogueLine& line : lines) {
    if (headings.empty() || headings.back() != line.speaker) headings.push_back(line.speaker);
  }
  for (DialogueLine& line : lines) {
    const auto page = std::ranges::find(headings, line.speaker) - headings.begin() + 1;
    line.speaker += "　" + std::to_string(page) + "/" + std::to_string(headings.size());
  }
}

std::vector<TutorialScript> readScripts(std::initializer_list<const char*> files) {
  std::vector<TutorialScript> all;
  for (const char* file : files) {
    for (TutorialScript& script : readTable<TutorialScript>(file, "scripts")) {
      const auto needFlag = [&](const std::string& flag) {
        needKnown(flags.contains(flag), file, script.start, flag, "the flags in src/tutorials/scripts.cpp");
      };
      needFlag(script.flag);
      // payGift tests the amount before it looks up giftFlag, so a script without a gift may leave
      // that name empty.
      if (script.gift.amount > 0) needFlag(script.giftFlag);
      needThat(!script.lines.empty(), file, script.flag, "\"lines\" is missing or empty");
      if (script.manual) numberPages(script.lines);
      all.push_back(std::move(script));
    }
  }
  return all;
}

}  // namespace

void fields(Fields& f, TutorialScript& script) {
  f("flag", script.flag);
  f("start", script.start);
  f("screen", script.screen);
  f("fromFloor", script.fromFloor);
  f("lines", script.lines);
  f("overture", script.overture);
  f("manual", script.manual);
  f("guardsEveryLine", script.guardsEveryLine);
  f("gift", script.gift);
  f("giftFlag", script.giftFlag);
  f("closingCue", script.closingCue);
  f("releases", script.releases);
  f("replay", script.replay);
  f("replayOpens", script.replayOpens);
  f("frontSide", script.frontSide);
}

// TutorialDirector keeps pointers to these scripts in its turns and its watch list, so the rows
// must stay where they are.
const std::vector<TutorialScript>& tutorialScripts() {
  return masterTable([] {
    return readScripts({"tutorials/story.json", "tutorials/features.json", "tutorials/manuals.json"});
  });
}

const TutorialScript& floor1000Story() {
  return needRow(tutorialScripts(), &TutorialScript::flag, "is_Floor1000StoryRead", "tutorials/story.json");
}

// at() throws for an unknown name; readScripts has checked the names of the loaded scripts.
bool& wasRead(const TutorialScript& script) { return flags.at(script.flag)(); }

bool isDue(const TutorialScript& script) {
  return !wasRead(script) && saved<DungeonAttackData>().highest_Reached_Floor >= script.fromFloor;
}

bool payGift(const TutorialScript& script) {
  return script.gift.amount > 0 && claim(flags.at(script.giftFlag)(), script.gift);
}

void markRead(const TutorialScript& script) {
  wasRead(script) = true;
  // Pays after a skip that passed over the gift's cue. If the cue has paid already, giftFlag
  // prevents a second payment.
  payGift(script);
  saveSoon();
}

// Sets no gift flag and asks for no save.
void passAllTutorials() {
  saved<OthersData>().is_OpeningComicRead = true;
  for (const TutorialScript& script : tutorialScripts()) wasRead(script) = true;
}

}  // namespace mirewell
