/*
 * Shows the camp's buildings and leads the player through an upgrade. Each plot stands at the
 * index of its building in `allBuildings`, and filling, refreshing and tapping all depend on that
 * shared order. A tap builds a question from the current level, payment goes through
 * BuildingUpgrade, and after it come the save, the works and the result. The texts and pictures
 * are worked out from a building and a level, so the same helpers describe the state before and
 * after. The goddess's button stands apart and works on the camp record directly.
 */
#include "camp/building_screen.h"

#include <cstdio>

#include "camp/gathering.h"
#include "camp/goddess.h"
#include "characters/skins.h"
#include "core/number_text.h"
#include "engine/log.h"
#include "engine/world.h"
#include "frame/missing_materials.h"

namespace mirewell {
namespace {

constexpr double buildingSeconds = 1.2;

int levelNow(Building building) { return levelOf(saved<CampData>(), building); }

std::string titleAt(Building building, int level) { return buildingRow(building).name + levelText(level); }

std::string pictureAt(Building building, int level) {
  const BuildingRow& row = buildingRow(building);
  // The number of thresholds reached picks the picture: with looks from levels 1, 10 and 20, a
  // Bank at level 12 gives "building_Bank_2", and one below the first threshold ends in 0.
  const auto look = std::ranges::count_if(row.looksFrom, [&](int from) { return from <= level; });
  return "building_" + row.key + "_" + std::to_string(look);
}

std::string effectText(Building building, int level) {
  char text[16];
  // "%g" gives up to six significant digits without trailing zeros, so 1.5 stays "1.5" and 150.0
  // becomes "150". Its longest result for a float fits the buffer.
  std::snprintf(text, sizeof text, "%g", effectAt(building, level, saved<SkinData>()));
  return text;
}

// The laboratory's texts name the material of a level, the others' an amount.
std::string subjectAt(Building building, int level) {
  if (building != Building::Labo) return effectText(building, level);
  // Dereferenced without a test, because loading the buildings has checked that every level from 1
  // to the highest has its material. Callers must therefore not ask for level 0 or for one above
  // the highest.
  return lookUp(campMaterialTable(), &CampMaterialRow::number, level)->name;
}

std::vector<BuildingBadge> badgesOf(Building building) {
  // A copy, since the badges of the skins are added to it and the table row must stay as it is.
  std::vector<BuildingBadge> badges = buildingRow(building).badges;
  for (const Skin skin : ownedSkins(saved<SkinData>())) {
    const SkinRow& row = skinRow(skin);
    if (row.building != buildingRow(building).key) continue;
    badges.push_back({row.face, row.name + " Lv." + std::to_string(saved<SkinData>().level(skin))});
  }
  return badges;
}

std::string detailsText(Building building, int level) {
  const BuildingRow& row = buildingRow(building);
  // The laboratory tells what the next level will bring, as does any building not yet built; the
  // others describe the level they have. A Bank at level 3 shows the effect of 3, a laboratory at
  // 3 the material of 4.
  const bool labo = building == Building::Labo, tellsOfNext = labo || level == 0;
  // At the laboratory's highest level the fixed text is chosen and subjectAt is not called, which
  // would look for a material beyond the last.
  std::string text = labo && level == row.highestLevel()
                         ? "最大レベルに到達しました"
                         : fill(row.details, {subjectAt(building, tellsOfNext ? level + 1 : level)});
  if (level == 0) text = "建てると、\n" + text;
  text += "\n<size=28><color=softInk>" + row.note + "</color></size>";
  for (const BuildingBadge& badge : badgesOf(building)) {
    text += "\n<size=28><color=deepMint>◆ " + badge.text + "</color></size>";
  }
  return text;
}

Question upgradeQuestion(Building building, int level) {
  const BuildingRow& row = buildingRow(building);
  const bool highest = level >= row.highestLevel();
  Question question{
      .title = titleAt(building, level),
      .picture = pictureAt(building, highest ? level : level + 1),
      .text = detailsText(building, level),
      .changes = {{row.effectLabel, effectText(building, level), highest ? "MAX" : effectText(building, level + 1)}},
      .yes = "閉じる",
      .no = ""};
  // Has to return before the materials are read: `needs` has one entry for each step, so the
  // highest level is already past its end. The question is left with a single button and no price.
  if (highest) return question;
  question.price = {{Currency::Gold, GoldValueToNextLevel(building, level)}};
  question.funds = Funds::Earned;
  question.yes = level == 0 ? "建てる" : "強化する";
  question.no = "やめる";
  // The entry at the present level holds what the step to the next one costs, so index 0 is for
  // the first building.
  return withMaterials(std::move(question), row.needs[static_cast<size_t>(level)]);
}

}  // namespace

void BuildingUpgradeScreenDirector::awake() {
  world().listen(*this, {.background = [this](bool background) {
    if (background && shown()) question_->hide();
  }});
}

void BuildingUpgradeScreenDirector::showPlots() {
  plots_->fill(allBuildings.size(), [](Object& plot, size_t i) {
    const Building building = allBuildings[i];
    const BuildingRow& row = buildingRow(building);
    const int level = levelNow(building);
    plot.standFor(row.name);
    present(plot, {{"buildingPicture", pictureAt(building, level)},
                   {"buildingName", titleAt(building, level)},
                   {"buildingEffect", level == 0 ? "建設予定地" : fill(row.summary, {effectText(building, level)})}});
    // Skins may be owned before their building stands, so an empty plot is given no badges at all.
    const auto badges = level > 0 ? badgesOf(building) : std::vector<BuildingBadge>();
    part<Rows>(plot, "buildingBadges").fill(badges.size(), [&](Object& badge, size_t n) {
      present(badge, {{"badgePicture", badges[n].picture}});
    });
  });
  // Sets the affordable marks at once for the rows just filled.
  update();
}

// Expects the rows to be filled already, which onEnable sees to through showPlots.
void BuildingUpgradeScreenDirector::update() {
  for (size_t i = 0; i < allBuildings.size(); ++i) {
    present(plots_->row(i), {{"buildingAffordable", canUpgrade(allBuildings[i])}});
  }
}

Task<> BuildingUpgradeScreenDirector::OpenBuildingUpgradeScreen() {
  const Building building = allBuildings[plots_->tapped()];
  // Remembered across both waits: it is the level the player agreed to, and BuildingUpgrade
  // compares it with the record before paying.
  const int level = levelNow(building);
  if (!co_await ask(upgradeQuestion(building, level))) co_return;
  // A finished building also ends here, whatever the answer: BuildingUpgrade gives Lapsed at the
  // highest level.
  if (co_await BuildingUpgrade(building, level) != Paid) co_return;
  saveSoon();
  co_await showResult(building, level + 1);
}

// Takes the level just reached, so the picture before it is that of one level less.
Task<> BuildingUpgradeScreenDirector::showResult(Building building, int level) {
  world().sounds->play("SE_UpgradeBuilding");
  present(*works_, {{"worksBefore", pictureAt(building, level - 1)}, {"worksAfter", pictureAt(building, level)}});
  works_->show();
  co_await realSeconds(buildingSeconds);
  works_->hide();
  showPlots();
  present(*result_, {{"builtTitle", titleAt(building, level)},
                     {"builtPicture", pictureAt(building, level)},
                     {"builtText", fill(buildingRow(building).result, {subjectAt(building, level)})},
                     {"builtJewels", "六花宝珠×" + std::to_string(jewelsForLevel(building, level))},
                     {"builtHighSpeed", building == Building::Labo && highSpeedOpen(saved<CampData>())}});
  // The wait above gives the player time to leave, so the result appears only if this screen is
  // still shown.
  result_->show(shown());
}

void GoddessStaminaButton::Button_ReceiveProductStamina() {
  const int stamina = receiveGoddessStamina(saved<CampData>());
  // With nothing to collect there is no receipt.
  if (stamina > 0) receipt_->show({Currency::Stamina, stamina});
}

void GoddessStaminaButton::update() {
  present(object(), {{"producedStamina", "+" + std::to_string(saved<CampData>().producedStaminaValue_GoddessEffect)}});
}

}  // namespace mirewell
