// A skin at one of its levels, for the home screen and the lottery:
//
//   <panel id="preview" components="SkinView"/>          showSkin(*preview, Skin::Quenna, 3);
//
// The object's box takes the square in which the people stand. With whole="true" the scenery goes on beyond it.
#pragma once

#include "characters/skins.h"
#include "engine/widgets.h"

namespace mirewell {

class SkinView : public Component {
 public:
  void configure(Attributes& attributes) override { object().clips = !attributes.flag("whole", false); }
  void draw(Painter& painter) override;

 private:
  friend void showSkin(SkinView& view, Skin skin, int level);
  Skin skin_{};
  int level_ = 0;
};
COMPONENT(SkinView);

void showSkin(SkinView& view, Skin skin, int level);  // level 0 shows nothing

}  // namespace mirewell
