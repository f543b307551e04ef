// Whom the player is looking at. The party's frames and the list of characters choose; status, growth, skills,
// equipment and gems follow:
//
//   void awake() override { selected->follow(*this, [this] { refresh(); }); }
//   void onEnable() override { refresh(); }
//   ...
//   Wired<SelectedCharacter> selected{this};
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/object.h"
#include "records/character_data.h"

namespace mirewell {

class SelectedCharacter : public Component {
 public:
  // Null while an empty frame is selected.
  CharacterModel* character() const;

  void select(const std::string& name);  // an empty name for nobody
  // For whoever changed something about the character: those who show it read it again.
  void refresh();

  // Calls `listener` at every choice and refresh, as long as the follower is shown.
  void follow(Component& follower, std::function<void()> listener);

 private:
  std::string name_;
  std::vector<std::pair<Component*, std::function<void()>>> followers_;
};
COMPONENT(SelectedCharacter);

}  // namespace mirewell
