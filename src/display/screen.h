// Draws the game's picture with SDL: into a window, or into memory for screenshots and tests.
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "display/artists.h"
#include "display/blits.h"
#include "display/fonts.h"
#include "display/pictures.h"
#include "display/surface.h"
#include "engine/painter.h"

namespace mirewell {

class Screen final : public Painter {
 public:
  Screen(SDL_Renderer* renderer, FontBook& fonts, Pictures& pictures);
  // From now on new pictures are drawn on other threads and appear when done, instead of holding up the frame.
  void employ(Artists& artists) { artists_ = &artists; }

  // Fits the game's picture into this many pixels, with bars where the proportions differ.
  void fit(int width, int height);
  Vec toUnits(int x, int y) const;
  // A frame is painted between these. Only what differs from the last one is drawn, unless the renderer has forgotten
  // that one; the areas that were drawn are given back.
  void begin();
  std::vector<SDL_Rect> end(bool wholeIfChanged = false);
  void forgetFrame() { shown_.clear(); }
  // Draws a picture ahead of need, at about this size; it is shown stretched until the exact size is ready. False while
  // it is still being drawn.
  bool expect(const std::string& name, float side);

  void plate(const Box& box, const Look& look, float opacity) override;
  void picture(const std::string& name, const Box& box, const PictureStyle& style, float opacity) override;
  void write(std::string_view line, float x, float middle, const Writing& writing, float opacity) override;
  void rectangle(const Box& box, Colour colour) override;
  void clip(const Box& box) override;
  void unclip() override;

 private:
  // Everything drawn is kept at the size it was needed. When there is too much of it, the oldest goes that is not in
  // sight.
  struct Kept {
    Texture texture;
    int width = 0, height = 0, left = 0, base = 0;
    SDL_Rect ink{};  // around all that is not transparent
    size_t bytes = 0;
    int64_t number = 0;
    bool opaque = false;
    int64_t since = 0, used = 0;  // the frames in which it came and was last shown
  };
  struct Letter {
    Kept* drawn;
    float pen;  // pixels from the start of its line
  };
  template <class Draw>
  Kept& keep(const std::string& key, Draw draw);
  void makeRoom();
  const std::vector<Letter>& lettersOf(std::string_view line, const Writing& writing, Colour ink, int outline);
  const Kept* pictureSheet(const std::string& name, int width, int height);

  SDL_FRect toPixels(const Box& box) const;
  void copy(const Kept& kept, int x, int y, float opacity);
  void add(const Kept& kept, Blit blit);
  void drawMissing(const std::string& name, const Box& box, float opacity);
  void applyClip();

  SDL_Renderer* renderer_;
  FontBook& fonts_;
  Pictures& pictures_;
  float scale_ = 1;
  int left_ = 0, top_ = 0, width_ = 0, height_ = 0;
  std::vector<Box> clips_;
  SDL_Rect clip_{};
  std::vector<Blit> blits_, shown_;
  std::unordered_map<std::string, Kept> kept_;
  std::deque<std::pair<const std::string, Kept>*> ages_;  // the oldest first
  std::unordered_map<std::string, std::vector<Letter>> lines_;
  size_t bytes_ = 0;

  Artists* artists_ = nullptr;
  int64_t frame_ = 0, sheets_ = 0;
  std::unordered_map<std::string, std::string> lastSheets_;    // the key of each picture's newest sheet
  std::unordered_set<std::string> missing_, missedLastFrame_;  // sheets that were asked for in vain
};

}  // namespace mirewell
