// The Mirewell: its prices, and how its rules are written into the artifact record.
#include <algorithm>
#include <cstdio>

#include "characters/artifact_buffs.h"
#include "engine/log.h"
#include "mirewell/well.h"
#include "records/others_data.h"
#include "records/told_values.h"

namespace mirewell {
namespace {

using Artifacts = std::vector<ArtifactModel>;

constexpr CostCurve drawPrices{.start = 20, .add = 30, .ratio = 1.475f};
constexpr std::array<CostCurve, wellRanks.size()> upgradePrices{
    {{600, 700, 1.48f}, {400, 600, 1.46f}, {300, 500, 1.44f}, {100, 400, 1.42f}}};

// The stored draw price is derived, not counted up: it is the curve's value at the number of
// acquired artifacts, so giving one back also takes the price one step down.
const bool savesTellTheDrawPrice = tellInSaves([] {
  saved<OthersData>().gachaStoneAmount =
      drawPrices.at(static_cast<int>(saved<ArtifactData>().ArtifactDatas_Acquired.size()));
});

int64_t restorationCrystals(int others) { return CostCurve{.start = 33, .add = 10 / 1.15f, .ratio = 1.15f}.at(others); }

// "Whole" buffs show the integer and ignore the share. A share of 0.25 becomes "25.0" for
// CriticalRatio and "25" for the others.
std::string buffText(const ArtifactRow& row, float share, int whole) {
  if (row.buff == "Whole") return std::to_string(whole);
  char text[32];
  std::snprintf(text, sizeof text, "%.*f", row.buff == "CriticalRatio" ? 1 : 0, share * 100);
  return text;
}

WellItem itemOf(const ArtifactRow& row, const ArtifactModel& artifact) {
  // The row's own text tells the unit: "{1}%" means a percentage, anything else a count. The
  // effect gets its unit from that text, but the next value stands alone and needs it added.
  const char* unit = row.text.find("{1}%") == std::string::npos ? "個" : "%";
  const bool grows = artifact.artifact_Level < highestLevel(artifact);
  return {.number = row.number,
          .name = row.name,
          .rank = row.rank,
          .picture = "artifact_" + row.key,
          .owned = artifact.is_artifact_Get,
          .level = artifact.artifact_Level,
          .highestLevel = highestLevel(artifact),
          .invested = artifact.total_Stone_Amount,
          .effect = fill(row.text, {"", buffText(row, artifact.current_Buff_Float, artifact.current_Buff_Int)}),
          .nextValue = grows ? buffText(row, artifact.next_Buff_Float, artifact.next_Buff_Int) + unit : ""};
}

// The artifact must be in the first list, as the search result is used unchecked, and the two
// lists must differ, since adding to the same one could invalidate that result. Sorting keeps the
// target in order of serial number.
void moveArtifact(int number, Artifacts& from, Artifacts& to) {
  const auto found = std::ranges::find(from, number, &ArtifactModel::serial_Number);
  to.push_back(std::move(*found));
  from.erase(found);
  std::ranges::sort(to, {}, &ArtifactModel::serial_Number);
}

// An artifact's entry lies in the pool of its rank until it is won and in the acquired list
// afterwards. Winning and giving back therefore change the entry and also move it.
class ArtifactWell final : public Well {
 public:
  ArtifactWell() : Well({"Artifact", drawPrices, upgradePrices, restorationCrystals}) {}

  std::vector<WellItem> items() const override {
    std::vector<WellItem> all;
    for (const ArtifactRow& row : artifactTable()) all.push_back(itemOf(row, artifact(row.number)));
    return all;
  }

 private:
  static ArtifactModel& artifact(int number) { return *saved<ArtifactData>().GetArtifactData(number); }
  static Artifacts& acquired() { return saved<ArtifactData>().ArtifactDatas_Acquired; }
  static Artifacts& poolOf(int number) {
    return saved<ArtifactData>().notWon(lookUp(artifactTable(), &ArtifactRow::number, number)->rank);
  }

  void win(int number) const override {
    // The entry is changed before it is moved: the move shifts elements in both lists, so a
    // reference taken earlier must not be used after it.
    Get_This_Artifact(artifact(number));
    moveArtifact(number, poolOf(number), acquired());
  }

  void raise(int number, int price) const override {
    ArtifactModel& raised = artifact(number);
    // itemOf reports this total as what was invested, so it has to grow by the price of each
    // level.
    raised.total_Stone_Amount += price;
    setLevel(raised, raised.artifact_Level + 1);
  }

  void giveBack(int number) const override {
    Restoration_This_Artifact(artifact(number));
    moveArtifact(number, acquired(), poolOf(number));
    saved<OthersData>().mission(BookMission::RestorationArtifact).cleared = true;
  }
};

}  // namespace

const Well& artifactWell() {
  static const ArtifactWell only;
  return only;
}

}  // namespace mirewell
