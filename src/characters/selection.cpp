/*
 * Keeps only the chosen character's name and looks it up at each call, so no pointer into the
 * saved list is held.
 */
#include "characters/selection.h"

#include "core/catalogue.h"

namespace mirewell {

CharacterModel* SelectedCharacter::character() const {
  return lookUp(saved<CharacterData>().CharacterDatas, &CharacterModel::characterName, name_);
}

void SelectedCharacter::select(const std::string& name) {
  name_ = name;
  refresh();
}

void SelectedCharacter::refresh() {
  // Loops over a copy, as a listener may call follow and grow the list.
  for (const auto& [follower, listener] : std::vector(followers_)) {
    if (follower->shown()) listener();
  }
}

void SelectedCharacter::follow(Component& follower, std::function<void()> listener) {
  followers_.emplace_back(&follower, std::move(listener));
}

}  // namespace mirewell
