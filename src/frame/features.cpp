/*
 * Fills a character's row of feature icons, and lets each icon open its explanation while it is
 * held. An icon gets its feature from the scene file or through show(), and must have one before
 * it is pressed.
 */
#include "frame/features.h"

namespace mirewell {

void Feature_Director::Get_CharaName(const std::string& name) {
  const CharacterRow* character = characterRow(name);
  // An unknown or empty name gives no rows and hides the cost. Each feature that a character lists
  // must have a row, as the result is dereferenced.
  features->fill(character ? character->features.size() : 0, [&](Object& icon, size_t i) {
    icon.get<FeatureWindowController>()->show(*featureRow(character->features[i]));
  });
  summonCost->show(character);
  if (character) cost_TMP->set(std::to_string(character->cost));
}

void FeatureWindowController::configure(Attributes& attributes) {
  const std::string name = attributes.text("feature");
  // Without the attribute the icon waits for show().
  if (name.empty()) return;
  feature_ = featureRow(name);
  if (!feature_) attributes.fault("no feature is called \"" + name + "\"");
}

void FeatureWindowController::awake() {
  auto* button = object().get<Button>();
  button->onPress([this] { OnButtonDown(); });
  button->onRelease([this] { OnButtonUp(); });
  // Sliding off the button closes the window too, not only letting go.
  button->onLeave([this] { OnButtonUp(); });
  if (feature_) show(*feature_);
}

void FeatureWindowController::show(const FeatureRow& feature) {
  feature_ = &feature;
  featureImage->set(feature.picture);
}

void FeatureWindowController::OnButtonDown() {
  feature_TMP->set(featureText(*feature_));
  feature_DetailsWindow->show();
}

void FeatureWindowController::OnButtonUp() { feature_DetailsWindow->hide(); }

}  // namespace mirewell
