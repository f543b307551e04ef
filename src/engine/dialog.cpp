/*
 * Keeps the world's list of open windows in step with what is shown: a window enters it when
 * enabled and leaves it when disabled. Closing hides the window or runs the operation it names
 * instead.
 */
#include "engine/dialog.h"

#include <algorithm>

#include "engine/scene.h"
#include "engine/world.h"

namespace mirewell {

void Dialog::configure(Attributes& attributes) {
  object().floats = true;
  back_ = attributes.text("back");
  closable_ = !attributes.text("close").empty() || !back_.empty();
  layer_ = attributes.number("layer", 0);
  closesWhenAway_ = attributes.flag("closesWhenAway", false);
}

void Dialog::awake() {
  object().expect(back_);
  if (!closesWhenAway_) return;
  world().listen(*this, {.background = [this](bool background) {
    if (background && shown()) Close();
  }});
}

void Dialog::onEnable() {
  world().letGo();  // it covers whatever the finger was on
  auto& open = world().dialogs_;
  // The list is sorted by layer, and upper_bound puts this window behind those of the same layer,
  // so the latest comes last.
  open.insert(std::ranges::upper_bound(open, layer_, {}, &Dialog::layer_), this);
}

void Dialog::onDisable() { std::erase(world().dialogs_, this); }

void Dialog::Close() {
  if (back_.empty() || back_ == "Close") return object().hide();
  object().act(back_);
}

void Dialog::goBack() {
  if (closable_) Close();
}

}  // namespace mirewell
