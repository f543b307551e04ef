#include "frame/features.h"

#include <regex>

namespace mirewell {
namespace {

// The texts were written for a smaller window: with small letters, and with empty lines where a title is missing.
std::string forOurWindow(std::string text) {
  text.erase(0, text.find_first_not_of('\n'));
  constexpr float enlarged = 2.24f;
  static const std::regex mark("<size=([0-9.]+)>");
  std::smatch size;
  if (!std::regex_search(text, size, mark)) return text;
  const std::string letters = std::to_string(std::stof(size[1]) * enlarged);
  return size.prefix().str() + "<size=" + letters + ">" + size.suffix().str();
}

}  // namespace

void Feature_Director::Get_CharaName(const std::string& name) {
  const CharacterRow* character = characterRow(name);
  features->fill(character ? character->features.size() : 0, [&](Object& icon, size_t i) {
    icon.get<FeatureWindowController>()->show(*featureRow(character->features[i]));
  });
  summonCost->show(character);
  if (character) cost_TMP->set(std::to_string(character->cost));
}

void FeatureWindowController::configure(Attributes& attributes) {
  const std::string name = attributes.text("feature");
  if (name.empty()) return;
  feature_ = featureRow(name);
  if (!feature_) attributes.fault("no feature is called \"" + name + "\"");
}

void FeatureWindowController::awake() {
  auto* button = object().get<Button>();
  button->onPress([this] { OnButtonDown(); });
  button->onRelease([this] { OnButtonUp(); });
  button->onLeave([this] { OnButtonUp(); });
  if (feature_) show(*feature_);
}

void FeatureWindowController::show(const FeatureRow& feature) {
  feature_ = &feature;
  featureImage->set(feature.picture);
}

void FeatureWindowController::OnButtonDown() {
  feature_TMP->set(forOurWindow(featureText(*feature_)));
  feature_DetailsWindow->show();
}

void FeatureWindowController::OnButtonUp() { feature_DetailsWindow->hide(); }

}  // namespace mirewell
