// What screens are made of. Scene files name them as elements; code changes them through Wired<Text> and the like.
#pragma once

#include <cmath>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/labels.h"
#include "engine/object.h"
#include "engine/painter.h"
#include "engine/scene.h"
#include "engine/text_layout.h"

namespace mirewell {

// The plate behind an object's content. Scene files: fill="paper".
class Plate : public Component {
 public:
  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  void setLook(const std::string& name);
  Look look;
};
COMPONENT(Plate);

// <text look="title" align="left" wrap="false">...</text>
class Text : public Component {
 public:
  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  float naturalHeight(float width) const override;

  void set(std::string text);
  const std::string& text() const { return text_; }
  void write(std::string text, const Look& look);  // as a label: lines break only where the text says so
  void setColour(Colour ink);
  void setSize(float size);
  void warn(bool on);  // red, and readable on any plate
  const Writing& writing() const { return writing_; }
  float naturalWidth() const;

 private:
  enum class Align { Start, Middle, End };
  static Align readAlign(Attributes& attributes, const char* name, const char* start, const char* end);

  std::string text_;
  Writing writing_;
  std::optional<Writing> unwarned_;
  Align across_ = Align::Middle, down_ = Align::Middle;
  bool wrap_ = true;
  TextBlock block_;
  Box fittedTo_{0, 0, -1, -1};
};
COMPONENT(Text);

// <picture name="face_Oriel" fit="cover" tint="shade" mirrored="true" filled="0.5" fillFrom="left"/>
class Picture : public Component {
 public:
  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;

  void set(const std::string& name) { name_ = name; }  // an empty name draws nothing
  const std::string& name() const { return name_; }
  PictureStyle style;

 private:
  std::string name_;
};
COMPONENT(Picture);

// Anything a finger can touch.
class Touchable : public Component {
 public:
  virtual bool takesTouch() const { return true; }
  virtual bool keepsDrag() const { return false; }  // true: dragging it never scrolls the list around it
  virtual void pressed(Vec) {}
  virtual void dragged(Vec) {}
  virtual void released(Vec) {}
  virtual void cancelled() {}
  virtual bool wheeled(float) { return false; }  // true: it has taken the wheel's turns for itself

  bool readsOn = false;  // a tap anywhere goes on, so the place of the finger means nothing
  bool careful = false;  // something dear comes up under the finger, so the next tap there is not taken

  // The operations that the scene file lets it call.
  const std::vector<std::string>& operations() const { return operations_; }

  // The sound group that a tap plays where the scene file names none. Whoever directs the scene's sound sets it.
  static inline std::string tapSound;

 protected:
  // What an attribute like tap="Open" asks for; empty without one.
  std::function<void()> operation(Attributes& attributes, const char* name);
  void click(const std::string& sound) const;

 private:
  std::vector<std::string> operations_;
};

// <button tap="AgreeAllTerms" look="quiet" enabled="false">同意する</button>
// opens="mailBox" shows that object. With repeats="true" it taps again and again while it is held, in growing steps.
// readsOn="true" is for one that fills the screen and goes on wherever it is tapped, as a story does. careful="true" is
// for one that opens or uncovers something dear under the finger: a second tap there is lost.
// rests="0.5" is for one that pays or begins something and comes up by itself: for so many seconds it takes no tap,
// since whoever was busy there has not seen it yet. What a tap has opened needs no rest. sound="SE_Cancel" names
// another group than the usual one for a tap, sound="" keeps the button silent.
class Button : public Touchable {
 public:
  using Listener = std::function<void()>;
  void onTap(Listener listener) { taps_.push_back(std::move(listener)); }
  // Pressed for half a second, or holdSeconds.
  void onHold(Listener listener) { holds_.push_back(std::move(listener)); }
  void onPress(Listener listener) { presses_.push_back(std::move(listener)); }
  void onRelease(Listener listener) { releases_.push_back(std::move(listener)); }
  void onLeave(Listener listener) { leaves_.push_back(std::move(listener)); }
  // Starts a task at each tap and lets it run on; a failure is logged.
  void bind(std::function<Task<>()> handler);

  // Whether it can be pressed; showing it is the object's affair.
  void setPressable(bool pressable) { pressable_ = pressable; }
  bool pressable() const { return !isDark() && *locks_ == 0; }
  void rest(double realSeconds);  // from the next step on it cannot be pressed for so long
  // Keeps the button from being pressed until the lock goes out of scope.
  using Lock = std::shared_ptr<void>;
  [[nodiscard]] Lock lock();

  void tap();
  void hold();
  // How much the tap that an operation answers stands for: 1, and more and more the longer a button repeats.
  static int steps() { return steps_; }

  void configure(Attributes& attributes) override;
  void onEnable() override;
  void update() override;
  void draw(Painter& painter) override;
  void drawOver(Painter& painter) override;
  void pressed(Vec at) override;
  void dragged(Vec at) override;
  void released(Vec at) override;
  void cancelled() override;

 private:
  static void call(const std::vector<Listener>& listeners);
  bool isDark() const { return !pressable_ || rests_; }  // a lock is too short to be seen

  std::vector<Listener> taps_, holds_, presses_, releases_, leaves_;
  std::optional<std::string> sound_;
  std::optional<double> pressedSince_;
  Vec pressedAt_;
  std::optional<Wired<Object>> opens_;
  double holdSeconds_ = 0.5, nextRepeat_ = 0;
  double restsAtFirst_ = 0, restsUntil_ = 0;  // real seconds
  int repeated_ = 0;
  static inline int steps_ = 1;
  bool inside_ = false, held_ = false, pressable_ = true, rests_ = false, repeats_ = false;
  std::shared_ptr<int> locks_ = std::make_shared<int>(0);
};
COMPONENT(Button);

// Whole steps from `lowest` to `highest`. Listeners hear only of the player's own changes.
// <slider lowest="0" highest="100" changed="GetValueChanged_Slider"/>
class Slider : public Touchable {
 public:
  int value() const { return value_; }
  void setRange(int lowest, int highest);
  void set(int value);      // silently
  void slideTo(int value);  // as the player does
  void onChange(std::function<void(int)> listener) { listeners_.push_back(std::move(listener)); }

  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  bool keepsDrag() const override { return true; }
  void pressed(Vec at) override { dragged(at); }
  void dragged(Vec at) override;
  bool wheeled(float turns) override;

 private:
  int lowest_ = 0, highest_ = 100, value_ = 0;
  float turned_ = 0;  // what the wheel has turned short of a step
  Look track_, knob_;
  std::vector<std::function<void(int)>> listeners_;
};
COMPONENT(Slider);

// <toggle changed="SwitchStamina"/>: on or off, changed by a tap.
class Toggle : public Touchable {
 public:
  bool on() const { return on_; }
  void set(bool on) { on_ = on; }
  void flip();  // as the player does
  void onChange(std::function<void(bool)> listener) { listeners_.push_back(std::move(listener)); }

  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  void released(Vec at) override;

 private:
  bool on_ = false;
  Look onLook_, offLook_, knob_;
  std::vector<std::function<void(bool)>> listeners_;
};
COMPONENT(Toggle);

// <input hint="ユーザーID" longest="40"/>: one line to write in.
class TextInput : public Touchable {
 public:
  const std::string& text() const { return text_; }
  void set(std::string text);
  bool masked = false;  // shows a star for each character
  std::string hint;     // stands there while nothing is written

  // The keyboard works at the caret. What is no letter is left out, and so is what the field has no room for.
  void typed(std::string_view letters);
  void erase(int characters);  // after the caret, or before it when negative
  void moveCaret(int characters);
  void caretToStart() { placeCaret(0); }
  void caretToEnd() { placeCaret(text_.size()); }

  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  void released(Vec at) override;

 private:
  size_t besideCaret(int characters) const;
  void placeCaret(size_t at);
  std::string lettersUpTo(size_t end) const;  // as they are shown
  float widthUpTo(size_t end) const;

  std::string text_;
  size_t longest_ = 200;   // characters
  size_t caret_ = 0;       // bytes before it
  double caretSince_ = 0;  // real seconds; it blinks from then on
  float scrolled_ = 0;     // how much of a long text has left the field on the left
  Look look_;
};
COMPONENT(TextInput);

// Moves content that is longer than its object. <scroll> holds fixed content, <list> rows of one template.
class Scroll : public Touchable {
 public:
  bool horizontal = false;
  void toTop() { offset_ = speed_ = 0; }
  float offset() const { return offset_; }
  void scrollBy(float units) { offset_ += units; }
  bool flies() const { return std::abs(speed_) > slowFlight; }

  // Called while the content is laid out: takes its length and the visible one, gives how far it has moved.
  float reach(float content, float visible);

  void configure(Attributes& attributes) override;
  void update() override;
  void pressed(Vec at) override;
  void dragged(Vec at) override;
  void released(Vec at) override;
  void cancelled() override { dragging_ = false; }
  void drawOver(Painter& painter) override;

 private:
  static constexpr float slowFlight = 2;  // units a step, at which a finger hits the row that it aims at
  float offset_ = 0, speed_ = 0, content_ = 0, visible_ = 0;
  Vec last_;
  double lastMoved_ = 0;  // real seconds
  bool dragging_ = false;
};
COMPONENT(Scroll);

// <list rowSize="120" columns="5"><panel>...</panel></list>, filled from code:
//   rows->fill(characters.size(), [&](Object& row, size_t i) { present(row, {{"name", characters[i].name}}); });
// A row's `tap` names an operation of the screen, which asks `rows->tapped()`. Such a row must say what it stands for
// (`row.standFor(characters[i].name)`), so that nobody buys what has just moved under their finger.
// <rows> is the same without scrolling.
class Rows : public Component {
 public:
  using Bind = std::function<void(Object& row, size_t index)>;
  void fill(size_t count, const Bind& bind);
  size_t count() const { return count_; }
  Object& row(size_t index) const { return *rows_[index]; }
  size_t tapped() const { return tapped_; }  // the row from which an operation was called last
  void noteTap(const Object& row);

  void setTemplate(Template rowTemplate) { template_ = std::move(rowTemplate); }
  void awake() override;

 private:
  Template template_;
  std::vector<Object*> rows_;
  size_t count_ = 0, tapped_ = 0;
  bool takesTaps_ = false;
};
COMPONENT(Rows);

// <tabs changed="Refresh"><tab id="mapTab" title="地図">...</tab><tab ...></tabs>: a strip of buttons over their pages.
// For a strip of another form, its first child holds the buttons and its second one the pages.
class Tabs : public Component {
 public:
  void select(size_t index);
  size_t selected() const { return selected_; }
  Object& page(size_t index) const { return *object().children()[1]->children()[index]; }
  void offer(size_t index, bool offered);  // else its button is hidden
  void onSelect(std::function<void(size_t)> listener) { listeners_.push_back(std::move(listener)); }
  void configure(Attributes& attributes) override { changed_ = attributes.text("changed"); }
  void awake() override;

 private:
  std::string changed_;  // called when the player turns to a tab
  size_t selected_ = 0;
  std::vector<std::function<void(size_t)>> listeners_;
};
COMPONENT(Tabs);

// <pager>: its children are pages, of which one is shown, with arrows and a count below. It opens on the first.
// With round="true" the first page follows the last, and it opens where it was left.
class Pager : public Component {
 public:
  void turnTo(size_t page);
  void NextPage() { turnTo(round_ && page_ + 1 == count() ? 0 : page_ + 1); }
  void PreviousPage() { turnTo(page_ > 0 ? page_ - 1 : round_ ? count() - 1 : 0); }
  ACTIONS(NextPage, PreviousPage)
  void configure(Attributes& attributes) override { round_ = attributes.flag("round", false); }
  void onEnable() override { turnTo(round_ ? page_ : 0); }

 private:
  size_t count() const { return pages_->children().size(); }

  Wired<Object> pages_{this, "pages"};
  size_t page_ = 0;
  bool round_ = false;
};
COMPONENT(Pager);

// <chooser changed="Refresh"/>: a whole number, chosen with a slider, plus and minus.
class NumberChooser : public Component {
 public:
  void setRange(int64_t lowest, int64_t highest);  // the value is brought into it
  void set(int64_t value);                         // silently
  int64_t value() const { return value_; }

  void OneMore() { choose(value_ + Button::steps()); }
  void OneLess() { choose(value_ - Button::steps()); }
  void Slid();
  ACTIONS(OneMore, OneLess, Slid)
  void configure(Attributes& attributes) override { changed_ = attributes.text("changed"); }
  void awake() override;

 private:
  void choose(int64_t value);
  int notches() const;

  Wired<Slider> slider_{this};
  std::string changed_;
  int64_t lowest_ = 0, highest_ = 0, value_ = 0;
};
COMPONENT(NumberChooser);

// <gauge look="gaugeGold"/>: a bar that is filled from the left.
class Gauge : public Component {
 public:
  void set(double share);  // 0 to 1
  float share() const { return share_; }
  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  Look look;

 private:
  Look track_;
  float share_ = 0;
};
COMPONENT(Gauge);

}  // namespace mirewell
