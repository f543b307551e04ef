/*
 * Finds where two frames differ and redraws just those areas. differences matches the two lists by
 * hash and collects the reach of each blit that came, went or lost its place in the order, while
 * add keeps the list of rectangles short. replay then paints one area, starting from the topmost
 * blit that hides everything beneath. Both use reachOf for a blit's extent, so marking and
 * clipping agree.
 */
#include "display/blits.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string_view>

namespace mirewell {
namespace {

constexpr size_t mostAreas = 48;    // beyond this, one area around them all is faster
constexpr int costOfAnArea = 1500;  // the fixed cost of drawing an area, in pixels

int costOf(const SDL_Rect& area) { return area.w * area.h + costOfAnArea; }

// As SDL_IntersectRect, without a call into the library for each blit in each area.
SDL_Rect common(const SDL_Rect& a, const SDL_Rect& b) {
  // Rectangles that do not meet give a width or height of zero or less, which SDL_RectEmpty takes
  // as empty.
  const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.x + a.w, b.x + b.w) - x, std::min(a.y + a.h, b.y + b.h) - y};
}

SDL_Rect reachOf(const Blit& blit) {
  SDL_Rect reach = blit.target;
  if (blit.turn != 0) {
    // A square as wide as the diagonal holds the picture at any angle around its middle. A target
    // of 300 by 400 gives 500 + 4 = 504, moved by -102 and -52 to keep the same centre.
    const int side = static_cast<int>(std::hypot(reach.w, reach.h)) + 4;
    reach = {reach.x + (reach.w - side) / 2, reach.y + (reach.h - side) / 2, side, side};
  }
  return common(reach, blit.clip);
}

size_t hashOf(const Blit& b) {
  // Equal-sized integers leave no padding, so the bytes can be hashed as they are. Turns count in
  // quarter degrees: 10.2 and 10.3 both give 41 and pass as unchanged, while 10.4 gives 42.
  const int64_t numbers[] = {b.sheet,
                             b.source.x,
                             b.source.y,
                             b.source.w,
                             b.source.h,
                             b.target.x,
                             b.target.y,
                             b.target.w,
                             b.target.h,
                             b.clip.x,
                             b.clip.y,
                             b.clip.w,
                             b.clip.h,
                             b.colour.r,
                             b.colour.g,
                             b.colour.b,
                             b.colour.a,
                             std::lround(b.turn * 4),
                             std::lround(b.round * 1000),
                             b.mirrored};
  return std::hash<std::string_view>()({reinterpret_cast<const char*>(numbers), sizeof numbers});
}

// Two areas become one where that is less to draw.
void add(std::vector<SDL_Rect>& areas, SDL_Rect area) {
  if (SDL_RectEmpty(&area)) return;
  for (size_t i = 0; i < areas.size();) {
    SDL_Rect both;
    SDL_UnionRect(&areas[i], &area, &both);
    // Two areas of 100 by 100 cost 11500 each. With a gap of 10 between them the union costs 21000
    // + 1500 = 22500, less than 23000, so they merge; with a gap of 20 it costs 23500 and they
    // stay apart. At 48 areas the first is merged whatever the cost, so the list never grows
    // longer.
    if (areas.size() < mostAreas && costOf(both) > costOf(areas[i]) + costOf(area)) {
      ++i;
      continue;
    }
    area = both;
    areas.erase(areas.begin() + static_cast<std::ptrdiff_t>(i));
    // The grown area may now be worth merging with one that was passed over, so the search starts
    // again. Each merge removes an entry, so this ends.
    i = 0;
  }
  areas.push_back(area);
}

// Without a graphics card, SDL rotates a whole picture again for each area that shows a part of it. So all areas that
// touch a rotated picture are merged.
void uniteOver(std::vector<SDL_Rect>& areas, const SDL_Rect& turned) {
  SDL_Rect united{};
  std::erase_if(areas, [&](const SDL_Rect& area) {
    if (!SDL_HasIntersection(&area, &turned)) return false;
    SDL_UnionRect(&united, &area, &united);
    return true;
  });
  // If no area touched the picture, `united` is still empty and add ignores it.
  add(areas, united);
}

bool hides(const Blit& blit, const SDL_Rect& area) {
  if (!blit.opaque) return false;
  const SDL_Rect hidden = common(reachOf(blit), area);
  return SDL_RectEquals(&hidden, &area);
}

// From the top clockwise: triangles around the middle.
void copyRound(SDL_Renderer* renderer, const Blit& blit) {
  constexpr int slices = 32;
  constexpr float whole = 2 * std::numbers::pi_v<float>;
  const auto vertex = [&](SDL_FPoint at) {
    const SDL_Rect& to = blit.target;
    return SDL_Vertex{{static_cast<float>(to.x) + at.x * static_cast<float>(to.w),
                       static_cast<float>(to.y) + at.y * static_cast<float>(to.h)},
                      blit.colour,
                      at};
  };
  const auto corner = [&](int slice) {
    const float angle = blit.round * whole * static_cast<float>(slice) / slices;
    const float x = std::sin(angle), y = -std::cos(angle);
    // Stretches the direction until its larger part is 0.5, which puts the point on the edge of
    // the unit square. At 45 degrees both parts are 0.707, the factor is 0.707 too, and the point
    // is the top right corner (1, 0).
    const float reach = 0.5f / std::max(std::abs(x), std::abs(y));  // to the edge of the picture
    return vertex({0.5f + x * reach, 0.5f + y * reach});
  };
  std::vector<SDL_Vertex> fan;
  for (int i = 0; i < slices; ++i) fan.insert(fan.end(), {vertex({0.5f, 0.5f}), corner(i), corner(i + 1)});
  SDL_RenderGeometry(renderer, blit.texture, fan.data(), static_cast<int>(fan.size()), nullptr, 0);
}

void copy(SDL_Renderer* renderer, const Blit& blit) {
  // A pie slice carries its colour in its vertices, so the texture itself gets plain white. SDL
  // keeps these settings on the texture, so they are set anew for each copy.
  const auto [r, g, b, a] = blit.texture && blit.round < 1 ? SDL_Color{255, 255, 255, 255} : blit.colour;
  const SDL_BlendMode mode = blit.opaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND;
  if (!blit.texture) {
    SDL_SetRenderDrawBlendMode(renderer, mode);
    SDL_SetRenderDrawColor(renderer, r, g, b, a);
    SDL_RenderFillRect(renderer, &blit.target);
    return;
  }
  SDL_SetTextureBlendMode(blit.texture, mode);
  SDL_SetTextureColorMod(blit.texture, r, g, b);
  SDL_SetTextureAlphaMod(blit.texture, a);
  if (blit.round < 1) {
    copyRound(renderer, blit);
  } else if (blit.mirrored || blit.turn != 0) {
    SDL_RenderCopyEx(renderer, blit.texture, &blit.source, &blit.target, blit.turn, nullptr,
                     blit.mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE);
  } else {
    SDL_RenderCopy(renderer, blit.texture, &blit.source, &blit.target);
  }
}

}  // namespace

// A blit counts as unchanged only if it also keeps its order among the others.
std::vector<SDL_Rect> differences(const std::vector<Blit>& before, const std::vector<Blit>& now) {
  std::vector<size_t> hashes(before.size());
  std::ranges::transform(before, hashes.begin(), hashOf);
  std::vector<SDL_Rect> areas;
  auto next = hashes.begin();
  const auto leave = [&](auto end) {
    for (; next != end; ++next) add(areas, reachOf(before[static_cast<size_t>(next - hashes.begin())]));
  };
  for (const Blit& blit : now) {
    // The search starts behind the last match and never goes back. From A B C to A C D, C is found
    // past B, so B's area is added, and D is not found, so its own is. From A B to B A, the area
    // of A is added.
    const auto same = std::find(next, hashes.end(), hashOf(blit));
    if (same == hashes.end()) {
      add(areas, reachOf(blit));
    } else {
      leave(same);
      ++next;
    }
  }
  leave(hashes.end());
  // Runs over all blits of the new frame, since an unchanged turned picture is drawn again too
  // where a changed area touches it. Mirrored ones count because copy sends them through
  // SDL_RenderCopyEx as well.
  for (const Blit& blit : now) {
    if (blit.turn != 0 || blit.mirrored) uniteOver(areas, reachOf(blit));
  }
  return areas;
}

void replay(SDL_Renderer* renderer, const std::vector<Blit>& blits, const SDL_Rect& area) {
  const auto ground = std::find_if(blits.rbegin(), blits.rend(), [&](const Blit& blit) { return hides(blit, area); });
  // base() points one past the blit that was found, hence the step back: drawing begins with that
  // blit itself, and those below it are skipped.
  for (auto blit = ground == blits.rend() ? blits.begin() : ground.base() - 1; blit != blits.end(); ++blit) {
    const SDL_Rect clip = common(reachOf(*blit), area);
    if (SDL_RectEmpty(&clip)) continue;
    // The last clip set here stays on the renderer after the return.
    SDL_RenderSetClipRect(renderer, &clip);
    copy(renderer, *blit);
  }
}

}  // namespace mirewell
