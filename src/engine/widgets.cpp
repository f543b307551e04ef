/*
 * Gives the objects of a scene their plates, texts and pictures and the controls that a finger
 * works. configure reads the attributes; touches then change a control's state, update moves on
 * what takes time, and draw and drawOver paint the result. Setting a slider or number chooser from
 * code is silent, while the finger's path also tells listeners or calls the named operation. Lists
 * of listeners are copied before they are walked, so a listener may add others. Text is measured
 * at natural size and multiplied by the object's zoom when painted.
 */
#include "engine/widgets.h"

#include <algorithm>
#include <cmath>

#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr double secondsBetweenRepeats = 0.08;
constexpr double secondsOfRest = 0.1;  // a finger that has stood still so long throws no list
constexpr float inputPad = 20, caretWidth = 4;
constexpr float longestStray = 150;  // a finger that has moved further repeats nothing, also inside a large button
constexpr float fingerSlack = 32;    // a finger so far beside a button is still on it: the button has shrunk under it

Writing writingOf(const Look& look) { return {look.size, look.bold, look.ink, look.outline, look.outlineWidth}; }

// Lays a look over the button, in the shape of its own plate. An opaque look is laid only over plates with the same
// ink, so that it does not hide the face of a card or tile.
void paintOver(const Button& button, Painter& painter, const std::string& lookName) {
  const auto* plate = button.object().get<Plate>();
  if (!plate || !plate->look.hasPlate()) return;
  Look look = *button.world().theme.look(lookName);
  if (look.top.a == 255 && plate->look.ink != look.ink) return;
  look.radius = plate->look.radius;
  look.border = plate->look.border;
  look.borderWidth = plate->look.borderWidth;
  painter.plate(button.object().box, look, button.object().opacity);
}

}  // namespace

// --- plate -----------------------------------------------------------------------------------------------------------

void Plate::configure(Attributes& attributes) { look = attributes.look("fill", "paper"); }

void Plate::setLook(const std::string& name) {
  if (const Look* found = world().theme.look(name)) look = *found;
}

void Plate::draw(Painter& painter) { painter.plate(object().box, look, object().opacity); }

// --- text ------------------------------------------------------------------------------------------------------------

Text::Align Text::readAlign(Attributes& attributes, const char* name, const char* start, const char* end) {
  const std::string align = attributes.text(name, "middle");
  if (align == start) return Align::Start;
  if (align == end) return Align::End;
  if (align != "middle") attributes.fault("unknown " + std::string(name) + " \"" + align + "\"");
  return Align::Middle;
}

void Text::configure(Attributes& attributes) {
  text_ = attributes.content();
  writing_ = writingOf(attributes.look("look", "text"));
  writing_.ink = attributes.colour("ink", writing_.ink);
  writing_.size = attributes.number("letters", writing_.size);
  wrap_ = attributes.flag("wrap", true);
  across_ = readAlign(attributes, "align", "left", "right");
  down_ = readAlign(attributes, "stand", "top", "bottom");
}

void Text::set(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  // A width of -1 marks the lines as out of date: it differs from a width of 0 or more by at least
  // 1, beyond the half unit that draw tolerates, so the next draw breaks the text anew.
  fittedTo_.w = -1;
}

void Text::write(std::string text, const Look& look) {
  wrap_ = false;
  writing_ = writingOf(look);
  text_ = std::move(text);
  fittedTo_.w = -1;
}

void Text::setColour(Colour ink) {
  if (writing_.ink == ink) return;
  writing_.ink = ink;
  fittedTo_.w = -1;
}

void Text::setSize(float size) {
  if (writing_.size == size) return;
  writing_.size = size;
  fittedTo_.w = -1;
}

void Text::warn(bool on) {
  // unwarned_ is both the saved style and the sign that the warning is on. A repeated call changes
  // nothing, or it would save the warning colours as the normal ones.
  if (on == unwarned_.has_value()) return;
  if (on) {
    unwarned_ = writing_;
    writing_.ink = *world().theme.colour("warning");
    writing_.outline = *world().theme.colour("white");
    writing_.outlineWidth = 4;
  } else {
    writing_ = *std::exchange(unwarned_, std::nullopt);
  }
  fittedTo_.w = -1;
}

float Text::naturalWidth() const { return breakText(text_, writing_, 0, *world().fonts, world().theme).width; }

float Text::naturalHeight(float width) const {
  return breakText(text_, writing_, wrap_ ? width : 0, *world().fonts, world().theme).height;
}

// The text is broken into lines at its natural size; an animation that zooms it only scales the result.
void Text::draw(Painter& painter) {
  if (text_.empty()) return;
  const Box& box = object().box;
  const float zoom = object().zoom;
  // The box already contains the zoom, so it is divided out: 200 wide at zoom 0.5 is 400 natural.
  // The size stays the same during a zoom and the lines need no new breaking.
  const Box natural{0, 0, box.w / zoom, box.h / zoom};
  if (std::abs(natural.w - fittedTo_.w) > 0.5f || std::abs(natural.h - fittedTo_.h) > 0.5f) {
    block_ = fitText(text_, writing_, natural, wrap_, *world().fonts, world().theme);
    fittedTo_ = natural;
  }
  const auto aligned = [](Align align, float room) {
    return align == Align::Start ? 0 : align == Align::End ? room : room / 2;
  };
  float top = box.y + aligned(down_, box.h - block_.height * zoom);
  for (const TextLine& line : block_.lines) {
    const float left = box.x + aligned(across_, box.w - line.width * zoom);
    const float middle = top + line.height * zoom / 2;
    for (const TextRun& run : line.runs) {
      Writing writing = run.writing;
      writing.size *= zoom;
      writing.outlineWidth *= zoom;
      painter.write(run.letters, left + run.x * zoom, middle, writing, object().opacity);
    }
    top += line.height * zoom;
  }
}

// --- picture ---------------------------------------------------------------------------------------------------------

void Picture::configure(Attributes& attributes) {
  name_ = attributes.text("name");
  style.tint = attributes.colour("tint", style.tint);
  style.mirrored = attributes.flag("mirrored", false);
  style.filled = attributes.number("filled", 1);
  style.turn = attributes.number("turn", 0);
  const std::string fit = attributes.text("fit", "contain");
  style.fit = fit == "cover"     ? PictureStyle::Fit::Cover
              : fit == "stretch" ? PictureStyle::Fit::Stretch
                                 : PictureStyle::Fit::Contain;
  const std::string from = attributes.text("fillFrom", "left");
  style.fillFrom = from == "right"    ? PictureStyle::FillFrom::Right
                   : from == "top"    ? PictureStyle::FillFrom::Top
                   : from == "bottom" ? PictureStyle::FillFrom::Bottom
                   : from == "round"  ? PictureStyle::FillFrom::Round
                                      : PictureStyle::FillFrom::Left;
}

void Picture::draw(Painter& painter) {
  if (name_.empty()) return;
  // The object's turn goes onto a copy; added to the style itself it would grow with each draw.
  PictureStyle turned = style;
  turned.turn += object().place.turn;
  painter.picture(name_, object().box, turned, object().opacity);
}

// --- touch -----------------------------------------------------------------------------------------------------------

std::function<void()> Touchable::operation(Attributes& attributes, const char* name) {
  const std::string wanted = attributes.text(name);
  if (wanted.empty()) return nullptr;
  // Remembered so that callsOperations can tell whether a row holds something to tap.
  operations_.push_back(wanted);
  return [this, wanted] {
    // Goes up to the root before acting, so that each Rows on the way knows which of its rows was
    // tapped when the operation runs. With a list inside a list both take note.
    for (const Object* row = &object(); row->parent(); row = row->parent()) {
      if (auto* rows = row->parent()->get<Rows>()) rows->noteTap(*row);
    }
    object().act(wanted);
  };
}

void Touchable::click(const std::string& sound) const {
  if (!sound.empty()) world().sounds->play(sound);
}

// --- button ----------------------------------------------------------------------------------------------------------

void Button::configure(Attributes& attributes) {
  pressable_ = attributes.flag("enabled", true);
  if (auto tap = operation(attributes, "tap")) onTap(tap);
  if (auto hold = operation(attributes, "hold")) onHold(hold);
  holdSeconds_ = attributes.number("holdSeconds", static_cast<float>(holdSeconds_));
  repeats_ = attributes.flag("repeats", false);
  readsOn = attributes.flag("readsOn", false);
  careful = attributes.flag("careful", false);
  restsAtFirst_ = attributes.number("rests", 0);
  if (attributes.has("opens")) {
    opens_.emplace(this, attributes.text("opens"));
    onTap([this] { (*opens_)->show(); });
  }
  // Without the attribute sound_ stays unset and a tap plays tapSound; an empty one makes the
  // button silent.
  if (!attributes.has("sound")) return;
  sound_ = attributes.text("sound");
  if (!sound_->empty() && !world().sounds->knows(*sound_)) attributes.fault("no sound is called \"" + *sound_ + "\"");
}

namespace {

// Keeps the handler until its work is done: one that waits still reads what it captured.
Task<> handleTap(std::function<Task<>()> handler) {
  std::exception_ptr failure;
  // What the handler throws, at once or after a wait, is caught here and reported, so it does not
  // travel on into launch.
  try {
    co_await handler();
  } catch (...) {
    failure = std::current_exception();
  }
  if (failure) reportFailure("ボタン処理中にエラーが発生：" + describe(failure, true));
}

}  // namespace

void Button::bind(std::function<Task<>()> handler) {
  onTap([handler = std::move(handler)] { launch(handleTap(handler)); });
}

void Button::onEnable() {
  if (restsAtFirst_ > 0) rest(restsAtFirst_);
}

// A new rest replaces the old one, even if it ends sooner. rests_ follows at the next update.
void Button::rest(double realSeconds) { restsUntil_ = world().clock.realSeconds() + realSeconds; }

// Work that holds a lock may outlive the button, so the count does too.
Button::Lock Button::lock() {
  ++*locks_;
  // The lock is a pointer whose deleter counts down instead of freeing. The deleter's copy of
  // locks_ keeps the number alive until the last lock is gone.
  return {locks_.get(), [locks = locks_](int* count) { --*count; }};
}

// Listeners may add others or take the whole screen away, so a copy is walked.
void Button::call(const std::vector<Listener>& listeners) {
  for (const auto& listener : std::vector(listeners)) listener();
}

void Button::tap() {
  if (!pressable()) return;
  click(sound_.value_or(tapSound));
  call(taps_);
}

void Button::hold() {
  if (pressable()) call(holds_);
}

void Button::pressed(Vec at) {
  if (!pressable()) return;
  // A value in pressedSince_ means that a finger is down; dragged and released do nothing without
  // it.
  pressedSince_ = world().clock.realSeconds();
  pressedAt_ = at;
  inside_ = true;
  held_ = false;
  repeated_ = 0;
  call(presses_);
}

void Button::dragged(Vec at) {
  if (!pressedSince_) return;
  // Empties pressedSince_, so the rest of this touch is ignored, even if the finger comes back.
  if (repeats_ && std::hypot(at.x - pressedAt_.x, at.y - pressedAt_.y) > longestStray) return cancelled();
  const bool inside = object().box.inset(-fingerSlack).contains(at);
  if (inside_ && !inside) call(leaves_);
  inside_ = inside;
}

void Button::released(Vec at) {
  if (!pressedSince_) return;
  pressedSince_.reset();
  // Decided before the release listeners run, as they may move the button. A press that has
  // already held or repeated is not counted as a tap on top.
  const bool taps = object().box.inset(-fingerSlack).contains(at) && !held_;
  call(releases_);
  if (taps) tap();
}

// The finger was taken away: whoever began something at the press hears that it is over.
void Button::cancelled() {
  const bool wasHeld = pressedSince_ && inside_;
  pressedSince_.reset();
  if (wasHeld) call(leaves_);
}

namespace {

// One by one at first, so that a finger can stop at a number; then in shares of the way that it has come.
int stepsAfter(int repeats) {
  // The result stays at 1 for the first repeats and is cut to a whole number: repeat 12 gives 1.2
  // to the 4th, about 2.07, so 2, and repeat 20 gives 8. The cap of 110 ends at some 513 million,
  // which still fits an int.
  constexpr int single = 8, most = 110;
  return static_cast<int>(std::pow(1.2, std::clamp(repeats - single, 0, most)));
}

}  // namespace

void Button::update() {
  const double now = world().clock.realSeconds();
  rests_ = now < restsUntil_;
  if (!pressedSince_ || !inside_) return;
  // The time is counted from the press, also while the finger is beside the button, so a finger
  // that returns late acts at once.
  if (now - *pressedSince_ < holdSeconds_) return;
  if (repeats_ && now >= nextRepeat_) {
    held_ = true;
    nextRepeat_ = now + secondsBetweenRepeats;
    // steps_ is raised for the length of this tap alone, so that listeners can read how far to go;
    // an ordinary tap counts as 1.
    steps_ = stepsAfter(repeated_++);
    tap();
    steps_ = 1;
  } else if (!holds_.empty() && !std::exchange(held_, true)) {
    // The test has just set held_, so this runs once per press and the release does not tap as
    // well.
    hold();
  }
}

// A pressed button sinks, a small one by a larger share. One that cannot be pressed has lost its colour.
void Button::draw(Painter& painter) {
  // Taken at natural size, so the sinking does not feed back into its own measure. A side of 400
  // gives 32 / 400, a zoom of 0.92; a side of 100 is held at the limit, 0.88.
  const float side = std::max(object().box.w, object().box.h) / object().zoom;
  object().place.zoom = pressedSince_ && inside_ ? 1 - std::min(0.12f, fingerSlack / side) : 1;
  if (isDark()) paintOver(*this, painter, "disabled");
}

void Button::drawOver(Painter& painter) {
  if (isDark()) paintOver(*this, painter, "disabledHaze");
  if (pressedSince_ && inside_) paintOver(*this, painter, "pressed");
}

// --- slider ----------------------------------------------------------------------------------------------------------

void Slider::configure(Attributes& attributes) {
  lowest_ = static_cast<int>(attributes.number("lowest", 0));
  highest_ = static_cast<int>(attributes.number("highest", 100));
  // std::clamp demands that lowest_ is not above highest_. setRange makes sure of that itself;
  // here the attributes have to.
  value_ = std::clamp(static_cast<int>(attributes.number("value", 0)), lowest_, highest_);
  track_ = attributes.look("track", "sliderTrack");
  knob_ = attributes.look("knob", "sliderKnob");
  if (auto changed = operation(attributes, "changed")) onChange([changed](int) { changed(); });
}

void Slider::setRange(int lowest, int highest) {
  lowest_ = lowest;
  highest_ = std::max(lowest, highest);
  set(value_);
}

void Slider::set(int value) { value_ = std::clamp(value, lowest_, highest_); }

// The finger's way to change the value: listeners hear of it when the clamped value is a new one,
// so dragging on beyond an end stays quiet.
void Slider::slideTo(int value) {
  const int before = value_;
  set(value);
  if (value_ == before) return;
  for (const auto& listener : std::vector(listeners_)) listener(value_);
}

void Slider::dragged(Vec at) {
  const Box& box = object().box;
  // The knob is as wide as the box is high, and its centre covers what remains: in a box of 400 by
  // 40 that starts at 0, x = 200 is (200 - 20) / 360, half of the range. Shares beyond 0 and 1 are
  // clamped by set.
  const float knob = box.h;
  const float share = (at.x - box.x - knob / 2) / std::max(1.0f, box.w - knob);
  slideTo(lowest_ + static_cast<int>(std::lround(share * static_cast<float>(highest_ - lowest_))));
}

bool Slider::wheeled(float turns) {
  constexpr int turnsFromEndToEnd = 50;
  // A turn moves a fiftieth of the range, at least 1: with 0 to 100 that is 2. Fractions are kept
  // for the next call, so four turns of 0.3 at a step of 1 move once and leave 0.2.
  turned_ += turns * static_cast<float>(std::max(1, (highest_ - lowest_) / turnsFromEndToEnd));
  const int steps = static_cast<int>(turned_);
  turned_ -= static_cast<float>(steps);
  slideTo(value_ + steps);
  return true;
}

void Slider::draw(Painter& painter) {
  const Box& box = object().box;
  const float knob = box.h;
  const float share = static_cast<float>(value_ - lowest_) / static_cast<float>(std::max(1, highest_ - lowest_));
  const float at = share * (box.w - knob);
  const Box track{box.x + knob / 4, box.centre().y - knob / 6, box.w - knob / 2, knob / 3};
  painter.plate(track, track_, object().opacity);
  // The filled part borrows the knob's look without border and shadow. It begins with the track
  // and ends under the knob's centre, since the track itself starts a quarter of a knob inside the
  // box.
  Look full = knob_;
  full.border.a = full.shadow.a = 0;
  full.radius = track_.radius;
  painter.plate({track.x, track.y, at + knob / 4, track.h}, full, object().opacity * 0.8f);
  painter.plate({box.x + at, box.y, knob, knob}, knob_, object().opacity);
}

// --- toggle ----------------------------------------------------------------------------------------------------------

void Toggle::configure(Attributes& attributes) {
  on_ = attributes.flag("on", false);
  onLook_ = attributes.look("onLook", "toggleOn");
  offLook_ = attributes.look("offLook", "toggleOff");
  knob_ = attributes.look("knob", "toggleKnob");
  if (auto changed = operation(attributes, "changed")) onChange([changed](bool) { changed(); });
}

void Toggle::flip() {
  on_ = !on_;
  click(tapSound);
  for (const auto& listener : std::vector(listeners_)) listener(on_);
}

void Toggle::released(Vec at) {
  if (object().box.contains(at)) flip();
}

void Toggle::draw(Painter& painter) {
  const Box& box = object().box;
  // The largest track twice as wide as high that fits, in the middle of the box: 100 by 60 gives
  // 100 by 50, with a gap of 5 and a knob of 40.
  const float height = std::min(box.h, box.w / 2);
  const Box track{box.centre().x - height, box.centre().y - height / 2, height * 2, height};
  painter.plate(track, on_ ? onLook_ : offLook_, object().opacity);
  const float gap = height * 0.1f;
  const float side = height - 2 * gap;
  painter.plate({on_ ? track.x + track.w - side - gap : track.x + gap, track.y + gap, side, side}, knob_,
                object().opacity);
}

// --- input -----------------------------------------------------------------------------------------------------------

void TextInput::configure(Attributes& attributes) {
  hint = attributes.text("hint");
  longest_ = static_cast<size_t>(attributes.number("longest", 200));
  look_ = attributes.look("look", "input");
}

namespace {

// A text's characters, each with its bytes.
std::vector<std::pair<char32_t, std::string_view>> charactersOf(std::string_view text) {
  std::vector<std::pair<char32_t, std::string_view>> all;
  while (!text.empty()) {
    const std::string_view before = text;
    const char32_t character = nextCharacter(text);
    all.emplace_back(character, before.substr(0, before.size() - text.size()));
  }
  return all;
}

}  // namespace

void TextInput::set(std::string text) {
  text_ = std::move(text);
  caretToEnd();
}

void TextInput::typed(std::string_view letters) {
  size_t length = charactersOf(text_).size();
  for (const auto& [character, bytes] : charactersOf(letters)) {
    // The limit counts characters, not bytes. Control characters and broken bytes are passed over,
    // and the letters after them still come in.
    if (character < ' ' || character == 0x7f || character == U'\ufffd' || length >= longest_) continue;
    text_.insert(caret_, bytes);
    placeCaret(caret_ + bytes.size());
    ++length;
  }
}

void TextInput::erase(int characters) {
  // A negative number erases before the caret, a positive one behind it. At an end of the text
  // both places are the same and nothing goes.
  const size_t other = besideCaret(characters), from = std::min(caret_, other);
  text_.erase(from, std::max(caret_, other) - from);
  placeCaret(from);
}

void TextInput::moveCaret(int characters) { placeCaret(besideCaret(characters)); }

size_t TextInput::besideCaret(int characters) const {
  const auto all = charactersOf(text_);
  // Counts in characters and answers in bytes. With "aあb" and the caret at byte 4, -1 gives byte 1
  // and +1 gives 5, the end. Steps beyond either end stop there.
  const auto before = std::ssize(charactersOf(std::string_view(text_).substr(0, caret_)));
  const auto index = static_cast<size_t>(std::max<ptrdiff_t>(before + characters, 0));
  return index < all.size() ? static_cast<size_t>(all[index].second.data() - text_.data()) : text_.size();
}

void TextInput::placeCaret(size_t at) {
  caret_ = at;
  caretSince_ = world().clock.realSeconds();
}

std::string TextInput::lettersUpTo(size_t end) const {
  const std::string letters = text_.substr(0, end);
  return masked ? std::string(charactersOf(letters).size(), '*') : letters;
}

float TextInput::widthUpTo(size_t end) const {
  // charactersOf returns views into this string, so it has to live as long as the loop.
  const std::string letters = lettersUpTo(end);
  float width = 0;
  for (const auto& [character, bytes] : charactersOf(letters)) width += world().fonts->advance(character, look_.bold);
  return width * look_.size;
}

// The caret goes to the gap that is nearest to the finger.
void TextInput::released(Vec at) {
  if (!object().box.contains(at)) return;
  world().writing_ = this;
  const float x = (at.x - object().box.x) / object().zoom - inputPad + scrolled_;
  // From the start, the loop goes one gap on while the finger is past the middle between two gaps:
  // with gaps at 30 and 50, 80 < 2 * 45 moves on and 80 < 2 * 38 does not.
  caretToStart();
  while (caret_ < text_.size() && widthUpTo(caret_) + widthUpTo(besideCaret(1)) < 2 * x) moveCaret(1);
}

void TextInput::draw(Painter& painter) {
  const float zoom = object().zoom, opacity = object().opacity;
  painter.plate(object().box, look_, opacity);
  const Box inner = object().box.inset(inputPad * zoom);
  const bool writing = world().writing_ == this, hints = text_.empty() && !writing;
  Writing hand = writingOf(look_);
  hand.size *= zoom;
  if (hints) hand.ink = *world().theme.colour("softInk");

  // A long text moves just so far that the caret stays in sight.
  const float room = std::max(0.0f, inner.w / zoom - caretWidth), caret = widthUpTo(caret_);
  // The lower bound brings a caret beyond the right edge back in, the upper one a caret beyond the
  // left. With room for 200 and the caret at 260 of 300, scrolled_ goes from 0 to 60. The inner
  // min takes back the scroll when the text gets shorter.
  scrolled_ = std::clamp(std::min(scrolled_, widthUpTo(text_.size()) - room), std::max(0.0f, caret - room), caret);
  const float left = inner.x - scrolled_ * zoom, middle = inner.centre().y;

  painter.clip(inner);
  const std::string letters = hints ? hint : lettersUpTo(text_.size());
  if (!letters.empty()) painter.write(letters, left, middle, hand, opacity);
  if (writing && std::fmod(world().clock.realSeconds() - caretSince_, 1) < 0.5)
    painter.rectangle({left + caret * zoom, middle - hand.size * 0.6f, caretWidth * zoom, hand.size * 1.2f}, hand.ink);
  painter.unclip();
}

// --- scroll ----------------------------------------------------------------------------------------------------------

void Scroll::configure(Attributes& attributes) { horizontal = attributes.flag("horizontal", false); }

float Scroll::reach(float content, float visible) {
  // offset_ may run past the ends in dragged and update; it is brought back here.
  content_ = content;
  visible_ = visible;
  const float wanted = std::exchange(offset_, std::clamp(offset_, 0.0f, std::max(0.0f, content - visible)));
  if (offset_ != wanted) speed_ = 0;  // nothing flies on beyond the ends
  return offset_;
}

void Scroll::pressed(Vec at) {
  last_ = at;
  speed_ = 0;
  dragging_ = true;
}

void Scroll::dragged(Vec at) {
  // The last drag's distance doubles as the speed, which update adds once per call after the
  // release.
  speed_ = horizontal ? last_.x - at.x : last_.y - at.y;
  offset_ += speed_;
  last_ = at;
  lastMoved_ = world().clock.realSeconds();
}

void Scroll::released(Vec) {
  dragging_ = false;
  // speed_ still holds the last movement, however long ago that was, so a finger that rested
  // before it was lifted has to clear it.
  if (world().clock.realSeconds() - lastMoved_ > secondsOfRest) speed_ = 0;
}

void Scroll::update() {
  if (dragging_ || speed_ == 0) return;
  offset_ += speed_;
  // From a speed of 20 the list runs on for 60 updates and about 325 units, unless reach stops it
  // at an end.
  speed_ *= 0.94f;
  if (std::abs(speed_) < 0.5f) speed_ = 0;
}

// The bar stands beside the rows, on whatever lies there: its rim shows it on dark ground.
void Scroll::drawOver(Painter& painter) {
  if (content_ <= visible_ + 1) return;
  const Box& box = object().box;
  // Both are shares of the content: with 300 of 1200 visible and an offset of 300, the bar is a
  // quarter long and begins at a quarter.
  const float length = visible_ / content_, start = offset_ / content_;
  constexpr float width = 8, distance = 5;
  // Measured from the box's edge, with the pad taken off: a pad of 30 gives -25, so the bar begins
  // 25 inside the edge.
  const float beside = (distance - object().arrangement.pad) * object().zoom;
  Look bar;
  bar.top = bar.bottom = {120, 100, 130, 200};
  bar.border = {255, 255, 255, 170};
  bar.borderWidth = 1;
  bar.radius = width / 2;
  painter.plate(horizontal ? Box{box.x + start * box.w, box.y + box.h + beside, length * box.w, width}
                           : Box{box.x + box.w + beside, box.y + start * box.h, width, length * box.h},
                bar, object().opacity);
}

// --- rows ------------------------------------------------------------------------------------------------------------

namespace {

bool callsOperations(const Object& object) {
  const auto* touchable = object.get<Touchable>();
  return (touchable && !touchable->operations().empty()) ||
         std::ranges::any_of(object.children(), [](const auto& child) { return callsOperations(*child); });
}

}  // namespace

// The first row is built at once, so that a fault in the template shows when the scene is loaded.
void Rows::awake() {
  rows_.push_back(&template_.build(object()));
  rows_[0]->hide();
  takesTaps_ = callsOperations(*rows_[0]);
}

void Rows::fill(size_t count, const Bind& bind) {
  while (rows_.size() < count) rows_.push_back(&template_.build(object()));
  count_ = count;
  // Surplus rows are hidden and kept for a later, longer fill. A row is bound before it is shown,
  // so old contents do not appear.
  for (size_t i = 0; i < rows_.size(); ++i) {
    if (i < count) bind(*rows_[i], i);
    rows_[i]->show(i < count);
  }
  if (takesTaps_ && count > 0 && rows_[0]->meaning().empty())
    world().report({"the rows of \"" + object().id() + "\" can be tapped but stand for nothing"});
}

void Rows::noteTap(const Object& row) { tapped_ = static_cast<size_t>(std::ranges::find(rows_, &row) - rows_.begin()); }

// --- tabs ------------------------------------------------------------------------------------------------------------

void Tabs::awake() {
  const auto& buttons = object().children().front()->children();
  // A tab and its page belong together by position, so a child without a Button is passed over but
  // still counts.
  for (size_t i = 0; i < buttons.size(); ++i) {
    auto* button = buttons[i]->get<Button>();
    if (!button) continue;
    button->onTap([this, i] {
      select(i);
      if (!changed_.empty()) object().act(changed_);
    });
  }
  object().expect(changed_);
  // The first page opens without calling the operation in changed_, which is left to taps.
  select(0);
}

void Tabs::select(size_t index) {
  selected_ = index;
  const auto& parts = object().children();
  const auto& buttons = parts[0]->children();
  for (size_t i = 0; i < buttons.size(); ++i) {
    if (auto* plate = buttons[i]->get<Plate>()) plate->setLook(i == index ? "tabOn" : "tab");
  }
  const auto& pages = parts[1]->children();
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->show(i == index);
  for (const auto& listener : std::vector(listeners_)) listener(index);
}

// Hides or shows the tab's button alone; a page that is selected stays open.
void Tabs::offer(size_t index, bool offered) { object().children()[0]->children()[index]->show(offered); }

// --- pager -----------------------------------------------------------------------------------------------------------

void Pager::turnTo(size_t page) {
  const auto& pages = pages_->children();
  const size_t count = pages.size();
  if (count == 0) return;
  // A page beyond the last becomes the last: asking for 7 with 3 pages gives index 2, shown as "3
  // / 3".
  page_ = std::min(page, count - 1);
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->show(i == page_);
  present(object(), {{"pageNumber", std::to_string(page_ + 1) + " / " + std::to_string(count)}});
  part<Button>(object(), "PreviousPage").setPressable(round_ || page_ > 0);
  part<Button>(object(), "NextPage").setPressable(round_ || page_ + 1 < count);
}

// --- number chooser --------------------------------------------------------------------------------------------------

void NumberChooser::awake() { object().expect(changed_); }

// The slider has at most 10,000 positions; in a larger range one position stands for several numbers.
int NumberChooser::notches() const { return static_cast<int>(std::min<int64_t>(highest_ - lowest_, 10'000)); }

void NumberChooser::setRange(int64_t lowest, int64_t highest) {
  lowest_ = lowest;
  highest_ = std::max(lowest, highest);
  slider_->setRange(0, notches());
  set(value_);
}

void NumberChooser::set(int64_t value) {
  value_ = std::clamp(value, lowest_, highest_);
  const auto span = static_cast<double>(std::max<int64_t>(highest_ - lowest_, 1));
  // Slider::set tells no listeners, so placing the knob does not come back as a slide.
  slider_->set(static_cast<int>(std::lround(static_cast<double>(value_ - lowest_) / span * notches())));
  present(object(), {{"chosenNumber", value_}});
  part<Button>(object(), "OneLess").setPressable(value_ > lowest_);
  part<Button>(object(), "OneMore").setPressable(value_ < highest_);
}

void NumberChooser::Slid() {
  // The span is divided before it is multiplied, so a very large one does not overflow. From 0 to
  // 25,000 notch 3 gives 2 * 3 + 5000 * 3 / 10000 = 7, and notch 10,000 gives exactly 25,000.
  const int64_t span = highest_ - lowest_, count = std::max(notches(), 1), notch = slider_->value();
  choose(lowest_ + span / count * notch + span % count * notch / count);
}

void NumberChooser::choose(int64_t value) {
  set(value);
  if (!changed_.empty()) object().act(changed_);
}

// --- gauge -----------------------------------------------------------------------------------------------------------

void Gauge::configure(Attributes& attributes) {
  look = attributes.look("look", "gaugeGreen");
  track_ = attributes.look("track", "gaugeTrack");
  set(attributes.number("share", 0));
}

// Written so that NaN, as from 0 / 0, fails the comparison and gives 0; more than 1 counts as
// full.
void Gauge::set(double share) { share_ = share > 0 ? static_cast<float>(std::min(share, 1.0)) : 0; }

void Gauge::draw(Painter& painter) {
  const Box& box = object().box;
  const float height = box.h / object().zoom;
  track_.radius = look.radius = height / 2;
  // The edge belongs to the plate, since a smaller plate on the track would stand a pixel too high or too low.
  look.border = track_.top;
  look.borderWidth = height / 8;
  painter.plate(box, track_, object().opacity);
  // The full plate is drawn and cut off, so its left end keeps the round shape at small shares.
  painter.clip({box.x, box.y, box.w * share_, box.h});
  painter.plate(box, look, object().opacity);
  painter.unclip();
}

}  // namespace mirewell
