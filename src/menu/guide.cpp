// The guide: an index, and the pages of data/menu/guide.json. The arrows lead from either end back to the index.
#include "core/master_data.h"
#include "engine/animation.h"
#include "engine/widgets.h"

namespace mirewell {
namespace {

struct GuidePoint {
  std::string picture, heading, text;
};
void fields(Fields& f, GuidePoint& point) {
  f("picture", point.picture);
  f("heading", point.heading);
  f("text", point.text);
}

struct GuidePage {
  std::string key, title, picture;
  std::string background;         // of the illustration
  std::vector<std::string> cast;  // who and what stands before it
  std::vector<GuidePoint> points;
};
void fields(Fields& f, GuidePage& page) {
  f("key", page.key);
  f("title", page.title);
  f("picture", page.picture);
  f("background", page.background);
  f("cast", page.cast);
  f("points", page.points);
}

const std::vector<GuidePage>& pages() {
  return masterTable([] { return readTable<GuidePage>("menu/guide.json", "pages"); });
}

class GuideScreenDirector : public Component {
 public:
  void Open_GameGuide_Parent() { turnTo(0); }
  // Row 0 of the index stands for page 1, since number 0 is the index itself.
  void OpenGuidePage() { turnTo(index_->tapped() + 1); }
  // With 12 pages there are 13 numbers, 0 to 12: right from page 12 gives 13 % 13 = 0, the index.
  void Button_ArrowRight() { turnTo((number_ + 1) % (pages().size() + 1)); }
  // The number is unsigned, so going left from 0 must be caught before the subtraction.
  void Button_ArrowLeft() { turnTo(number_ > 0 ? number_ - 1 : 0); }
  ACTIONS(Open_GameGuide_Parent, OpenGuidePage, Button_ArrowRight, Button_ArrowLeft)

  void onEnable() override {
    index_->fill(pages().size(), [](Object& entry, size_t i) {
      entry.standFor(pages()[i].title);
      present(entry, {{"entryPicture", pages()[i].picture}, {"entryTitle", pages()[i].title}});
    });
    // Opens where the reader left off, as number_ outlives the closing. The first time that is the
    // index.
    turnTo(number_);
  }

 private:
  // The number must not exceed the count of pages, because the lookup below is unchecked. It is
  // stored first, since showPage prints it.
  void turnTo(size_t number) {
    number_ = number;
    present(object(), {{"gameGuide_Parent", number == 0}, {"guidePage", number > 0}});
    if (number > 0) showPage(pages()[number - 1]);
  }

  void showPage(const GuidePage& page) {
    present(object(), {{"guideTitle", page.title},
                       {"guideBackground", page.background},
                       {"guideNumber", std::to_string(number_) + " / " + std::to_string(pages().size())}});
    // Pages may differ in how many figures and points they have, so both sets of rows are refilled
    // on each turn.
    cast_->fill(page.cast.size(), [&](Object& place, size_t i) { place.get<Picture>()->set(page.cast[i]); });
    points_->fill(page.points.size(), [&](Object& row, size_t i) {
      const GuidePoint& point = page.points[i];
      present(row, {{"pointPicture", point.picture}, {"pointHeading", point.heading}, {"pointText", point.text}});
    });
    // Comes last, so that the motion runs on the new page's points.
    points_->object().get<Animator>()->restart("turnPage");
  }

  Wired<Rows> index_{this, "guideIndex"}, cast_{this, "guideCast"}, points_{this, "guidePoints"};
  size_t number_ = 0;  // the index is page 0
};
COMPONENT(GuideScreenDirector);

}  // namespace
}  // namespace mirewell
