// Every record of the game.
#include "records/artifact_data.h"
#include "records/camp_data.h"
#include "records/character_data.h"
#include "records/christmas_mission_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/equipment_data.h"
#include "records/expedition_data.h"
#include "records/food_production_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/phantom_defense_data.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {

// Applies DEFINE_RECORD to the record types one after another, within a single translation unit.
// There is no logic here: the types come from the headers included above, so a record added to
// this list needs its include as well. For the artifact and camp records, the matching SAVE_RECORD
// line stands in the header beside the type.
DEFINE_RECORD(CharacterData);
DEFINE_RECORD(ArtifactData);
DEFINE_RECORD(CurrencyExpData);
DEFINE_RECORD(PartyMember);
DEFINE_RECORD(MainMissionData);
DEFINE_RECORD(LimitationData);
DEFINE_RECORD(ScarecrowNewData);
DEFINE_RECORD(StaminaNewData);
DEFINE_RECORD(DungeonAttackData);
DEFINE_RECORD(ShopData);
DEFINE_RECORD(OthersData);
DEFINE_RECORD(MenuData);
DEFINE_RECORD(ExpeditionModelData);
DEFINE_RECORD(CampData);
DEFINE_RECORD(TotalWarData);
DEFINE_RECORD(ChristmasMissionData);
DEFINE_RECORD(SkinData);
DEFINE_RECORD(EquipmentData);
DEFINE_RECORD(FoodProductionData);
DEFINE_RECORD(PhantomDefenseData);

}  // namespace mirewell
