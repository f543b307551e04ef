/*
 * Fills, completes and looks up the records of a draft, which `records_` keeps under their
 * numbers.
 */
#include "records/draft_game.h"

namespace mirewell {

void DraftGame::addArtifacts(const std::vector<ArtifactModel>& artifacts) {
  auto& won = of<ArtifactData>().ArtifactDatas_Acquired;
  for (ArtifactModel artifact : artifacts) {
    const ArtifactRow* row = lookUp(artifactTable(), &ArtifactRow::name, artifact.artifact_Name);
    if (!row || !artifact.is_artifact_Get) continue;
    // The name decides, so the table's number replaces whatever the text gave.
    artifact.serial_Number = row->number;
    won.push_back(std::move(artifact));  // completing takes it off the list of its rank
  }
}

void DraftGame::complete() {
  // Each record takes in its own text again, as if it had been loaded.
  for (const auto& [number, record] : records_) record->take(record->ExportJson());
}

const PlayerDataBase* DraftGame::find(const PlayerDataBase& record) const {
  // Looks without creating, unlike `of`: an untouched record gives null.
  const auto found = records_.find(record.names().number);
  return found == records_.end() ? nullptr : found->second.get();
}

}  // namespace mirewell
