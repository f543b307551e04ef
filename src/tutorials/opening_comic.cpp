// The comic with which a new game opens, and the way from it into the first tutorials.
#include "engine/animation.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

class OpeningComicDirector : public Component {
 public:
  void onEnable() override { comic_->show(!saved<OthersData>().is_OpeningComicRead); }
  void start() override {
    if (comic_->shown()) return;
    object().act("Run_ActiveCanvasJudgFromOpeningComic");
    runFirstTutorials();
  }

  void SkipOrGameStartButton() {
    comic_->hide();
    if (std::exchange(saved<OthersData>().is_OpeningComicRead, true)) return;
    object().act("Run_SE_OpeningComicGameStart");
    object().act("Run_ActiveCanvasJudgFromOpeningComic");
    object().act("Run_MainBGM");
    runFirstTutorials();
  }
  void OpeningComicFromMenu() { comic_->show(); }
  ACTIONS(SkipOrGameStartButton, OpeningComicFromMenu)

 private:
  // At every start, so that a game which was closed in one of them takes it up again.
  void runFirstTutorials() {
    object().act("Run_TutorialBeginningPart");
    object().act("Run_TutorialHomePart");
    saveSoon();
  }

  Wired<Object> comic_{this, "OpeningComicCanvas"};
};
COMPONENT(OpeningComicDirector);

// The strip of panels. It opens under a tall picture of the sky, which passes by and fades.
class VerticalSrollImage : public Component {
 public:
  void onEnable() override {
    strip_->toTop();
    sky_->show();
  }
  void update() override { readOn_->show(end_->box.y == 0 || end_->box.centre().y > screenHeight); }

  void verticalScrollFadeout() { sky_->hide(); }
  void ReadOn() {
    routine(tween(0.5, Ease::InOut, [this, done = 0.f](float share) mutable {
      strip_->scrollBy((share - std::exchange(done, share)) * unitsPerTap);
    }));
  }
  ACTIONS(verticalScrollFadeout, ReadOn)

 private:
  static constexpr float unitsPerTap = 820;

  Wired<Scroll> strip_{this, "comicStrip"};
  Wired<Object> sky_{this, "verticalScroll_Image"}, readOn_{this, "comicReadOn"}, end_{this, "comicGameStart"};
};
COMPONENT(VerticalSrollImage);

// What stands in a panel is cut off at its border, as in print.
class ComicPanel : public Component {
 public:
  void awake() override { object().clips = true; }
};
COMPONENT(ComicPanel);

}  // namespace
}  // namespace mirewell
