// The small icons that tell what is special about a character, on every screen that shows one. Held down, an icon
// explains itself.
#pragma once

#include "core/master_data.h"
#include "engine/widgets.h"

namespace mirewell {

class Feature_Director : public Component {
 public:
  void Get_CharaName(const std::string& name);  // no icons for an empty frame

 private:
  Wired<Rows> features{this, "features"};
  Wired<Object> summonCost{this, "summonCost"};
  Wired<Text> cost_TMP{this, "cost_TMP"};
};
COMPONENT(Feature_Director);

// <button components="FeatureWindowController" feature="Cost">: on an icon that always stands for the same
class FeatureWindowController : public Component {
 public:
  void show(const FeatureRow& feature);

  void configure(Attributes& attributes) override;
  void awake() override;
  void OnButtonDown();
  void OnButtonUp();

 private:
  const FeatureRow* feature_ = nullptr;
  Wired<Picture> featureImage{this, "featureImage"};
  Wired<Object> feature_DetailsWindow{this, "feature_DetailsWindow"};
  Wired<Text> feature_TMP{this, "feature_TMP"};
};
COMPONENT(FeatureWindowController);

}  // namespace mirewell
