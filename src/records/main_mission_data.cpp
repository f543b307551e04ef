/*
 * Lists the fields of the main-mission record under their names in the save and in the cloud copy,
 * and sets the count that a new game starts with. Counts may be 0, but ranks go through `rank`,
 * which starts their range at 1.
 */
#include "records/main_mission_data.h"

#include "records/character_data.h"
#include "records/mending.h"

namespace mirewell {
namespace {

// Saves from before a mission existed hold a 0.
Within<int> rank(int& value) { return within(value, 1, mostCounted); }

}  // namespace

void fields(Fields& f, MainMissionData& m) {
  // The counts are int64_t and so take the wide overload of `counted`, up to
  // 9'000'000'000'000'000, while a rank ends at 1'000'000'000.
  f("reach_New_Floor_Count_Mission", counted(m.reach_New_Floor_Count_Mission), "rNF");
  f("rank_ReachNewFloorMission", rank(m.rank_ReachNewFloorMission), "rRNF");
  f("get_Character_Count_Mission", counted(m.get_Character_Count_Mission), "gCC");
  f("rank_Get_CharacterMission", rank(m.rank_Get_CharacterMission), "rGC");
  f("skill_10th_Level_Count_Mission", counted(m.skill_10th_Level_Count_Mission), "s10L");
  f("rank_Skill10thLevelMission", rank(m.rank_Skill10thLevelMission), "rS10L");
  f("skill_Master_Count_Mission", counted(m.skill_Master_Count_Mission), "sMC");
  f("rank_SkillMasterMission", rank(m.rank_SkillMasterMission), "rSM");
  f("gold_Gacha_Count_Mission", counted(m.gold_Gacha_Count_Mission), "gGC");
  f("rank_GoldGachaMission", rank(m.rank_GoldGachaMission), "rG");
  f("limit_Break_Count_Mission", counted(m.limit_Break_Count_Mission), "lBC");
  f("rank_LimitBreakMission", rank(m.rank_LimitBreakMission), "rLB");
  f("kill_Monster_Count_Mission", counted(m.kill_Monster_Count_Mission), "kMC");
  f("rank_KillMonsterMission", rank(m.rank_KillMonsterMission), "rKM");
  f("kill_Boss_Count_Mission", counted(m.kill_Boss_Count_Mission), "kBC");
  f("rank_KillBossMission", rank(m.rank_KillBossMission), "rKB");
  f("rank_RearDungeonReachNewFloorMission", rank(m.rank_RearDungeonReachNewFloorMission), "rRDRNFM");
}

// Replaces the member's initial 1 by the length of the firstCompanions() list, so the count
// follows that list when it changes. All other members keep their initial values.
void newGame(MainMissionData& data) {
  data.get_Character_Count_Mission = static_cast<int64_t>(firstCompanions().size());
}

}  // namespace mirewell
