/*
 * Collects what a frame shows as a list of blits and repaints only where it differs from the frame
 * before. begin() starts the list, the painting methods append to it in order from back to front,
 * and end() compares it with shown_ and replays the changed areas. Plates, pictures and letters
 * are drawn once into textures that keep() stores under a key of all that shapes them. Blits and
 * lines_ hold plain pointers to these, so textures are thrown out only in begin(), before anything
 * new is painted.
 */
#include "display/screen.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "display/plates.h"
#include "engine/text_layout.h"

namespace mirewell {
namespace {

// What is kept of all that was drawn: for a window of the usual size a good part of the game, for a large one some
// screens full. What the last frames showed is kept in any case, since the next one needs it.
constexpr size_t leastBytesKept = 96u << 20, windowsKept = 12;
// A sheet last used in frame 100 is held through frame 129 and may go in frame 130.
constexpr int64_t framesKept = 30;
// Beyond this, all remembered lines are dropped at once; their letters stay in kept_, so only the
// lookups are repeated.
constexpr size_t mostLines = 4000;
constexpr float framesToAppear = 8;       // of a picture that comes in late
constexpr float middleAboveBase = 0.37f;  // of the letters' size, for Japanese and Latin alike

template <class Value>
void append(std::string& key, const Value& value) {
  // Takes the raw bytes, so Value must be plain data without padding, whose bytes could differ
  // between equal values. Two floats share a key only if they agree to the last bit.
  key.append(reinterpret_cast<const char*>(&value), sizeof value);
}

Uint8 alphaOf(float opacity) { return static_cast<Uint8>(std::lround(std::clamp(opacity, 0.0f, 1.0f) * 255)); }

int rounded(float v) { return static_cast<int>(std::lround(v)); }

bool isOpaque(const SDL_Surface& surface) {
  // Reads 32-bit pixels. A format without alpha has a mask of 0, which each pixel passes.
  const Uint32 alpha = surface.format->Amask;
  for (int y = 0; y < surface.h; ++y) {
    const auto* row = reinterpret_cast<const Uint32*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
    if (!std::all_of(row, row + surface.w, [&](Uint32 pixel) { return (pixel & alpha) == alpha; })) return false;
  }
  return true;
}

// The smallest rectangle around all that is not transparent.
SDL_Rect inkOf(const SDL_Surface& surface) {
  const auto inked = [alpha = surface.format->Amask](Uint32 pixel) { return alpha == 0 || (pixel & alpha) != 0; };
  SDL_Rect ink{};
  for (int y = 0; y < surface.h; ++y) {
    const auto* row = reinterpret_cast<const Uint32*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
    const Uint32 *first = std::find_if(row, row + surface.w, inked), *end = row + surface.w;
    while (end > first && !inked(end[-1])) --end;
    const SDL_Rect line{static_cast<int>(first - row), y, static_cast<int>(end - first), 1};
    // A transparent row has width 0, and SDL_UnionRect ignores empty rectangles, so it does not
    // stretch the result. A wholly transparent surface ends with an empty rectangle.
    SDL_UnionRect(&ink, &line, &ink);
  }
  return ink;
}

}  // namespace

Screen::Screen(SDL_Renderer* renderer, FontBook& fonts, Pictures& pictures)
    : renderer_(renderer), fonts_(fonts), pictures_(pictures) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");  // for pictures that an animation stretches
}

void Screen::fit(int width, int height) {
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  // The smaller scale lets the whole screen fit. What is left over in the other direction is split
  // into two bars.
  scale_ = std::min(static_cast<float>(width) / screenWidth, static_cast<float>(height) / screenHeight);
  left_ = (width - rounded(screenWidth * scale_)) / 2;
  top_ = (height - rounded(screenHeight * scale_)) / 2;
}

// The inverse of toPixels(). Points in the bars give coordinates outside the screen.
Vec Screen::toUnits(int x, int y) const {
  return {static_cast<float>(x - left_) / scale_, static_cast<float>(y - top_) / scale_};
}

SDL_FRect Screen::toPixels(const Box& box) const {
  return {static_cast<float>(left_) + box.x * scale_, static_cast<float>(top_) + box.y * scale_, box.w * scale_,
          box.h * scale_};
}

void Screen::begin() {
  ++frame_;
  // pictureSheet() compares the two sets to see whether a size was asked for in two frames
  // running.
  missedLastFrame_ = std::exchange(missing_, {});
  clips_.clear();
  makeRoom();
  const SDL_Rect whole{0, 0, width_, height_};
  // An opaque black ground for the whole window. It colours the bars and covers what an earlier
  // frame left in an area being replayed.
  blits_ = {{.target = whole, .clip = whole, .colour = {0, 0, 0, 255}, .opaque = true}};
  // Stays at the bottom of clips_ for the whole frame, since applyClip() needs a last entry.
  clip({0, 0, screenWidth, screenHeight});
}

std::vector<SDL_Rect> Screen::end(bool wholeIfChanged) {
  std::vector<SDL_Rect> areas = differences(shown_, blits_);
  // An unchanged frame still returns an empty list.
  if (wholeIfChanged && !areas.empty()) areas = {{0, 0, width_, height_}};
  for (const SDL_Rect& area : areas) replay(renderer_, blits_, area);
  SDL_RenderFlush(renderer_);
  // The finished list becomes the one to compare with next time; begin() replaces the old one.
  shown_.swap(blits_);
  return areas;
}

// Prepares a picture ahead of its showing, `side` units wide, and tells whether it is ready. Any
// size still kept will do, since it can be stretched. A picture that could not be drawn counts as
// ready too, because its empty entry is kept.
bool Screen::expect(const std::string& name, float side) {
  const Vec natural = pictures_.naturalSize(name);
  if (kept_.contains(lastSheets_[name])) return true;
  return pictureSheet(name, rounded(side * scale_), rounded(side * scale_ * natural.y / natural.x)) != nullptr;
}

// --- what has been drawn before --------------------------------------------------------------------------------------

template <class Draw>
Screen::Kept& Screen::keep(const std::string& key, Draw draw) {
  // `draw` runs only when the key is new, and may set left and base in the entry. If it gives no
  // surface, an entry without a texture is kept, so the failure is not repeated each frame. ages_
  // and lines_ point at entries, so kept_ must not move them when it grows.
  const auto found = kept_.find(key);
  if (found != kept_.end()) {
    found->second.used = frame_;
    return found->second;
  }
  Kept made;
  made.since = made.used = frame_;
  if (const Surface surface = draw(made)) {
    made.texture.reset(SDL_CreateTextureFromSurface(renderer_, surface.get()));
    made.width = surface->w;
    made.height = surface->h;
    made.bytes = static_cast<size_t>(surface->w) * static_cast<size_t>(surface->h) * 4;
    // Never given twice, so a new texture that happens to get the address of a deleted one still
    // counts as a change.
    made.number = ++sheets_;
    made.opaque = isOpaque(*surface);
    made.ink = inkOf(*surface);
  }
  bytes_ += made.bytes;
  auto& entry = *kept_.emplace(key, std::move(made)).first;
  ages_.push_back(&entry);
  return entry.second;
}

void Screen::makeRoom() {
  // A window of 1920 x 1080 needs 12 * 4 * 2073600 = 99.5 million bytes, just under the least of
  // 100.7 million. At 2560 x 1440 the window decides, with 177 million.
  const size_t mostBytes = std::max(leastBytesKept, windowsKept * 4 * static_cast<size_t>(width_ * height_));
  if (lines_.size() > mostLines) lines_.clear();
  // `looks` allows one round through the queue. Entries in recent use go to the back, and without
  // the count the loop would not end when all of them are in use.
  for (size_t looks = ages_.size(); bytes_ > mostBytes && looks > 0; --looks) {
    auto* oldest = ages_.front();
    ages_.pop_front();
    if (oldest->second.used + framesKept > frame_) {
      ages_.push_back(oldest);
      continue;
    }
    bytes_ -= oldest->second.bytes;
    // Erased through an iterator, because the key passed in belongs to the very entry that goes.
    kept_.erase(kept_.find(oldest->first));
    lines_.clear();  // some may have used it
  }
}

// The picture at this size, or at the size it last had while an animation still changes it or an artist is at work.
// None when there is nothing to show yet.
const Screen::Kept* Screen::pictureSheet(const std::string& name, int width, int height) {
  std::string key = "picture" + name;
  append(key, width);
  append(key, height);
  std::string& last = lastSheets_[name];
  if (!kept_.contains(key)) {
    missing_.insert(key);
    const auto other = kept_.find(last);
    // If this frame has drawn that sheet already, the picture stands twice on the screen and needs both sizes.
    Kept* stretched = other == kept_.end() ? nullptr : &other->second;
    // Marks the old sheet as used and tells in one step whether this frame had used it before.
    const bool needsBoth = stretched && std::exchange(stretched->used, frame_) == frame_;
    // A size missing for the first time may be one step of an animation, so the old sheet is
    // stretched. With 180 pixels kept and 200 wanted, the first frame stretches; if the next frame
    // wants 200 again, the picture has come to rest and is drawn sharply.
    if (stretched && !needsBoth && !missedLastFrame_.contains(key)) return stretched;
    if (artists_) {
      Surface drawn;
      // Until the artists deliver, the old size goes on showing, or null if there is none. What
      // they deliver is stored under the key, so the keep() further down finds it and does not
      // draw again.
      if (!artists_->deliver(key, {name, width, height}, drawn)) return stretched;
      keep(key, [&](Kept&) { return std::move(drawn); });
    }
  }
  // A picture that only changes its size keeps its age, so that it does not fade in again.
  const auto before = kept_.find(last);
  // If the last sheet has been thrown out, the picture counts as new and its age starts over.
  const int64_t since = before == kept_.end() ? frame_ : before->second.since;
  Kept& sheet = keep(key, [&](Kept&) { return pictures_.draw(name, width, height); });
  sheet.since = std::min(sheet.since, since);
  last = key;
  return &sheet;
}

void Screen::add(const Kept& kept, Blit blit) {
  // A kept entry without a texture is one whose drawing failed or gave nothing.
  if (!kept.texture || blit.colour.a == 0) return;
  blit.texture = kept.texture.get();
  blit.sheet = kept.number;
  blit.clip = clip_;
  // The empty margin of a picture is often most of it. It is neither copied nor counted as changed.
  if (blit.turn == 0 && blit.source.w == blit.target.w && blit.source.h == blit.target.h) {
    // ink is measured in the sheet's own pixels, so this holds only for a blit that is neither
    // turned nor stretched. At first x counts from the target's left edge; mirroring then measures
    // it from the right: in a target 100 wide, ink at 10 with width 20 lands at 100 - 10 - 20 =
    // 70.
    SDL_Rect ink{kept.ink.x - blit.source.x, kept.ink.y - blit.source.y + blit.target.y, kept.ink.w, kept.ink.h};
    ink.x = blit.target.x + (blit.mirrored ? blit.target.w - ink.x - ink.w : ink.x);
    if (!SDL_IntersectRect(&clip_, &ink, &blit.clip)) return;
  }
  // Opaque means that nothing beneath can show through. A turned or partly filled picture leaves
  // gaps in its target, even if its sheet has none.
  blit.opaque = kept.opaque && blit.colour.a == 255 && blit.turn == 0 && blit.round == 1;
  blits_.push_back(blit);
}

void Screen::copy(const Kept& kept, int x, int y, float opacity) {
  add(kept, {.source = {0, 0, kept.width, kept.height},
             .target = {x, y, kept.width, kept.height},
             .colour = {255, 255, 255, alphaOf(opacity)}});
}

// --- painting --------------------------------------------------------------------------------------------------------

void Screen::plate(const Box& box, const Look& look, float opacity) {
  const SDL_FRect place = toPixels(box);
  const int width = rounded(place.w), height = rounded(place.h);
  if (!look.hasPlate() || width <= 0 || height <= 0) return;
  // A plain rectangle needs no texture of its own.
  if (look.radius == 0 && look.top == look.bottom && look.border.a == 0 && look.shadow.a == 0) {
    Colour plain = look.top;
    plain.a = alphaOf(opacity * static_cast<float>(plain.a) / 255);
    return rectangle(box, plain);
  }
  const int margin = look.shadow.a ? rounded(shadowReach * scale_) : 0;
  // The key must name all that drawPlate() depends on, or one look would show another's sheet.
  // Opacity is left out: it is applied when copying, so a fading plate uses one sheet throughout.
  std::string key = "plate";
  for (const int number : {width, height}) append(key, number);
  for (const Colour& colour : {look.top, look.bottom, look.border, look.shadow}) append(key, colour);
  for (const float number : {look.radius, look.borderWidth, scale_}) append(key, number);
  const Kept& kept = keep(key, [&](Kept& made) {
    // Steps from the sheet's corner to the plate's, so that the shadow falls outside the box.
    made.left = made.base = margin;
    return drawPlate(width, height, margin, look, scale_);
  });
  copy(kept, rounded(place.x) - kept.left, rounded(place.y) - kept.base, opacity);
}

void Screen::picture(const std::string& name, const Box& box, const PictureStyle& style, float opacity) {
  if (!pictures_.has(name)) return drawMissing(name, box, opacity);
  SDL_FRect place = toPixels(box);
  if (style.fit != PictureStyle::Fit::Stretch) {
    const Vec natural = pictures_.naturalSize(name);
    const float across = place.w / natural.x, down = place.h / natural.y;
    // A square picture in a box of 200 x 100 has across = 2 and down = 1. Cover takes 2 and
    // reaches 50 pixels beyond the box above and below; otherwise it takes 1 and stands in the
    // middle with 50 pixels free on either side.
    const float scale = style.fit == PictureStyle::Fit::Cover ? std::max(across, down) : std::min(across, down);
    const float width = natural.x * scale, height = natural.y * scale;
    place = {place.x + (place.w - width) / 2, place.y + (place.h - height) / 2, width, height};
  }
  const int width = rounded(place.w), height = rounded(place.h);
  if (width <= 0 || height <= 0) return;
  const Kept* sheet = pictureSheet(name, width, height);
  // Null means that the picture is still on its way, so nothing is shown yet. An entry without a
  // texture means that it failed, and the placeholder appears.
  if (!sheet) return;
  if (!sheet->texture) return drawMissing(name, box, opacity);
  // Fades in only where artists can deliver late. The first frame shows 1/8 of the opacity, the
  // eighth all of it.
  if (artists_) opacity *= std::min(1.0f, static_cast<float>(frame_ - sheet->since + 1) / framesToAppear);

  // The part that shows, in shares of the whole.
  Box part{0, 0, 1, 1};
  const float filled = std::clamp(style.filled, 0.0f, 1.0f);
  using From = PictureStyle::FillFrom;
  if (style.fillFrom == From::Left || style.fillFrom == From::Right) part.w = filled;
  if (style.fillFrom == From::Top || style.fillFrom == From::Bottom) part.h = filled;
  // A quarter filled from the right gives x = 0.75 and w = 0.25: of 200 pixels, those from 150 to
  // 200.
  if (style.fillFrom == From::Right) part.x = 1 - filled;
  if (style.fillFrom == From::Bottom) part.y = 1 - filled;
  const auto cut = [&part](int x, int y, int w, int h) {
    const Box piece = Box{0, 0, static_cast<float>(w), static_cast<float>(h)}.part(part);
    return SDL_Rect{x + rounded(piece.x), y + rounded(piece.y), rounded(piece.w), rounded(piece.h)};
  };
  // Source and target are cut by the same shares but from different sizes, since the sheet may be
  // one that is being stretched.
  const SDL_Rect source = cut(0, 0, sheet->width, sheet->height);
  const SDL_Rect target = cut(rounded(place.x), rounded(place.y), width, height);
  if (source.w <= 0 || source.h <= 0) return;

  const Colour tint = style.tint;
  const bool covers = style.fit == PictureStyle::Fit::Cover;
  // Cover makes the picture larger than its box, and the rest must not spill over its
  // surroundings.
  if (covers) clip(box);
  add(*sheet, {.source = source,
               .target = target,
               .colour = {tint.r, tint.g, tint.b, alphaOf(opacity * static_cast<float>(tint.a) / 255)},
               .turn = style.turn,
               .round = style.fillFrom == From::Round ? filled : 1,
               .mirrored = style.mirrored});
  if (covers) unclip();
}

// A soft shape with the picture's name, so that a screen can be built before its art is drawn.
void Screen::drawMissing(const std::string& name, const Box& box, float opacity) {
  uint32_t hash = 2166136261u;
  for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
  // Six bits of the hash give 170 to 233, a pale tone. It depends on the name alone, so a missing
  // picture looks the same each time.
  const auto tone = [&](int shift) { return static_cast<uint8_t>(170 + (hash >> shift & 63)); };
  Look soft;
  soft.top = {tone(0), tone(6), tone(12), 255};
  soft.bottom = {tone(6), tone(12), tone(0), 255};
  soft.radius = std::min(box.w, box.h) * 0.3f;
  plate(box, soft, opacity);
  float width = 0;
  // The width of the name at size 1. In a box 100 wide, a name of width 6 gets size 90 / 6 = 15;
  // the largest is 30.
  for (std::string_view rest = name; !rest.empty();) width += fonts_.advance(nextCharacter(rest), false);
  const float size = std::min(30.0f, box.w * 0.9f / std::max(1.0f, width));
  write(name, box.centre().x - width * size / 2, box.centre().y, {size, false, {60, 50, 70, 255}, {}, 0}, opacity);
}

// Hundreds of letters stand on a screen for hours, so each line looks them up only once.
const std::vector<Screen::Letter>& Screen::lettersOf(std::string_view line, const Writing& writing, Colour ink,
                                                     int outline) {
  const float size = writing.size * scale_;
  const int pixels = std::max(1, rounded(size));
  // The first part of the key is common to the line and its letters. A line adds its exact size
  // and its text, a letter only its character, so sizes 20.2 and 20.4 share letters drawn at 20
  // pixels but space them differently.
  std::string key = "letter";
  for (const int number : {pixels, static_cast<int>(writing.bold), outline}) append(key, number);
  append(key, ink);
  append(key, writing.breadth);
  const size_t ofAllLetters = key.size();
  append(key, size);
  const auto [found, isNew] = lines_.try_emplace(key.append(line));
  if (!isNew) return found->second;

  float pen = 0;
  for (std::string_view rest = line; !rest.empty();) {
    const char32_t character = nextCharacter(rest);
    // Spaces, the wide Japanese one included, get no sheet but still move the pen.
    if (character != ' ' && character != U'　') {
      key.resize(ofAllLetters);
      append(key, character);
      Kept& drawn = keep(key, [&](Kept& made) {
        auto letter = fonts_.draw(character, writing.bold, pixels, ink, outline);
        letter.narrowTo(writing.breadth);
        // Read after narrowTo(), so that they belong to the narrowed letter.
        made.left = letter.left;
        made.base = letter.base;
        return std::move(letter.surface);
      });
      // The pen is kept unrounded and rounded only when copying, so errors do not add up along the
      // line.
      found->second.push_back({&drawn, pen});
    }
    pen += fonts_.advance(character, writing.bold) * size * writing.breadth;
  }
  return found->second;
}

void Screen::write(std::string_view line, float x, float middle, const Writing& writing, float opacity) {
  const int base = top_ + rounded((middle + writing.size * middleAboveBase) * scale_);
  const float start = static_cast<float>(left_) + x * scale_;
  const auto writeIn = [&](Colour ink, int outline) {
    for (const auto& [drawn, pen] : lettersOf(line, writing, ink, outline)) {
      // A remembered line does not pass through keep(), so its letters must be marked here.
      // Otherwise makeRoom() would take letters still on the screen for unused.
      drawn->used = frame_;
      copy(*drawn, rounded(start + pen) - drawn->left, base - drawn->base, opacity);
    }
  };
  // The outlines of the whole line come first, so that none covers the ink of a neighbouring
  // letter. Even the thinnest is one pixel wide.
  if (writing.outlineWidth > 0) writeIn(writing.outline, std::max(1, rounded(writing.outlineWidth * scale_)));
  writeIn(writing.ink, 0);
}

void Screen::rectangle(const Box& box, Colour colour) {
  if (colour.a == 0) return;
  const SDL_FRect place = toPixels(box);
  const int x = rounded(place.x), y = rounded(place.y);
  // Rounds the edges and not the width, so that adjoining boxes meet without a gap. From 10.4 with
  // width 10.4 the edges are 10 and 21, and a box that begins at 20.8 starts at 21 too.
  const SDL_Rect target{x, y, rounded(place.x + place.w) - x, rounded(place.y + place.h) - y};
  blits_.push_back(
      {.target = target, .clip = clip_, .colour = {colour.r, colour.g, colour.b, colour.a}, .opaque = colour.a == 255});
}

void Screen::clip(const Box& box) {
  // An inner clip can only narrow the outer one. Each call needs its own unclip(), which brings
  // the outer one back.
  clips_.push_back(clips_.empty() ? box : overlap(clips_.back(), box));
  applyClip();
}

void Screen::unclip() {
  clips_.pop_back();
  applyClip();
}

void Screen::applyClip() {
  const SDL_FRect place = toPixels(clips_.back());
  const int x = rounded(place.x), y = rounded(place.y);
  // Rounded by edges as in rectangle(), so a rectangle and a clip of the same box cover the same
  // pixels.
  clip_ = {x, y, rounded(place.x + place.w) - x, rounded(place.y + place.h) - y};
}

}  // namespace mirewell
