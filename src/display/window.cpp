#include "display/window.h"

#include <SDL.h>
#include <SDL_image.h>
#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int firstWidth = 540, firstHeight = 960;
constexpr int percentOfDisplay = 90;  // the rest is for the window's own frame
constexpr int smallestWidth = 270, smallestHeight = 480;
constexpr int backgroundPause = 250;  // milliseconds between two looks at the clock while nothing moves
constexpr float faceSide = 150;       // about as large as on a tile
constexpr int iconSide = 128;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

// The whole picture must be in sight from the start, also on a laptop's low display. A large or sharp one has so many
// pixels that the usual size would be small there.
int heightForDisplay() {
  SDL_Rect usable;
  if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return firstHeight;
  return std::clamp(usable.h * percentOfDisplay / 100, smallestHeight, std::max(firstHeight, usable.h * 2 / 3));
}

// Without one, OpenGL is emulated by the processor, at several times the cost of SDL's software renderer.
bool hasGraphicsCard() {
  return std::ranges::any_of(std::array{"/dev/dri/renderD128", "/dev/nvidia0", "/dev/dxg"}, [](const char* device) {
    std::error_code unknown;
    return std::filesystem::exists(device, unknown);
  });
}

std::optional<World::Key> meaningOf(const SDL_KeyboardEvent& event) {
  using Key = World::Key;
  constexpr std::pair<SDL_Keycode, Key> plain[] = {
      {SDLK_ESCAPE, Key::Back},     {SDLK_RETURN, Key::Enter},   {SDLK_KP_ENTER, Key::Enter},
      {SDLK_TAB, Key::NextField},   {SDLK_DOWN, Key::NextField}, {SDLK_UP, Key::PreviousField},
      {SDLK_BACKSPACE, Key::Erase}, {SDLK_DELETE, Key::Delete},  {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},     {SDLK_HOME, Key::Home},      {SDLK_END, Key::End}};
  const SDL_Keysym& pressed = event.keysym;
  if (pressed.mod & KMOD_ALT) return std::nullopt;                      // Alt+Tab and the like are the desktop's
  if (pressed.sym == SDLK_ESCAPE && event.repeat) return std::nullopt;  // held, it would close window after window
  if (pressed.sym == SDLK_v && pressed.mod & KMOD_CTRL) return Key::Paste;
  if (pressed.sym == SDLK_TAB && pressed.mod & KMOD_SHIFT) return Key::PreviousField;
  for (const auto& [code, key] : plain) {
    if (code == pressed.sym) return key;
  }
  return std::nullopt;
}

}  // namespace

// Without a display SDL does not fail but picks an invisible driver, so the driver's name is checked too.
bool displayFound() {
  // Without these there is no display, and asking SDL would make Wayland's library print an error.
  const auto set = [](const char* variable) { return std::getenv(variable) != nullptr; };
  if (!set("DISPLAY") && !set("WAYLAND_DISPLAY") && !set("XDG_RUNTIME_DIR")) return false;
  // On Wayland SDL shows every window through OpenGL.
  if (!hasGraphicsCard()) SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

Window::Window(Artwork& artwork) {
#ifdef M_MMAP_THRESHOLD
  // Large pictures would leave holes in the heap. Once glibc is told the first limit, it no longer adapts the second,
  // and would give memory back and fetch it again with every frame.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 2 << 20);
#endif
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "1");
  if (!displayFound()) fail("No display");
  const bool card = hasGraphicsCard();
  if (!card && std::string_view(SDL_GetCurrentVideoDriver()) == "x11")
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  const int height = heightForDisplay();
  window_.reset(SDL_CreateWindow("Mirewell", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 firstWidth * height / firstHeight, height,
                                 SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (!window_) fail("No window");
  if (card)
    renderer_.reset(SDL_CreateRenderer(window_.get(), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC));
  software_ = !renderer_;
  synchronised_ = !software_;
  if (software_) renderer_.reset(SDL_CreateRenderer(window_.get(), -1, SDL_RENDERER_SOFTWARE));
  if (!renderer_) fail("Nothing can be drawn");
  // Only now, since SDL may have made the window anew for its renderer.
  SDL_SetWindowMinimumSize(window_.get(), smallestWidth, smallestHeight);
  SDL_SetWindowIcon(window_.get(), artwork.pictures.draw("icon_mirewell", iconSide, iconSide).get());
  screen_ = std::make_unique<Screen>(renderer_.get(), *artwork.fonts, artwork.pictures);
  artists_ = std::make_unique<Artists>(artwork.folder);
  for (const std::string& name : artwork.pictures.names()) {
    if (name.starts_with("face_")) expected_.push_back(name);
  }
}

Window::~Window() = default;

void Window::run(World& world) {
  world.onLeave = [this] { SDL_MinimizeWindow(window_.get()); };
  while (!world.quitting()) {
    if (world.inBackground()) SDL_WaitEventTimeout(nullptr, backgroundPause);
    SDL_Event event;
    while (SDL_PollEvent(&event)) hear(event, world);
    const double now = stopwatchSeconds();
    for (int steps = pace_.stepsUntil(now); steps > 0; --steps) world.step();
    world.phone->showDueNotifications(world.clock.now());
    if (!world.inBackground()) draw(world);
    // Without vertical sync the next step sets the pace.
    const double spare = 1.0 / stepsPerSecond - (stopwatchSeconds() - now);
    if (spare > 0.001) SDL_Delay(static_cast<Uint32>(spare * 1000));
  }
}

void Window::hear(const SDL_Event& event, World& world) {
  const auto place = [&](int x, int y) {
    int windowWidth = 1, windowHeight = 1, width = 1, height = 1;
    SDL_GetWindowSize(window_.get(), &windowWidth, &windowHeight);
    SDL_GetRendererOutputSize(renderer_.get(), &width, &height);
    return screen_->toUnits(x * width / windowWidth, y * height / windowHeight);
  };
  switch (event.type) {
    case SDL_QUIT:
      world.quit();
      break;
    case SDL_WINDOWEVENT:
      hear(event.window, world);
      break;
    case SDL_MOUSEBUTTONDOWN:
      synchronise(true);  // what is tapped is in sight
      if (event.button.button == SDL_BUTTON_LEFT) world.press(place(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION:
      world.moveTo(place(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) world.release(place(event.button.x, event.button.y));
      break;
    case SDL_MOUSEWHEEL:
      world.wheel(place(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
      break;
    case SDL_TEXTINPUT:
      world.typed(event.text.text);
      break;
    case SDL_KEYDOWN:
      if (const auto key = meaningOf(event.key)) world.key(*key);
      break;
    default:
      break;
  }
}

// The game is played beside other work: it stops only while it cannot be seen.
void Window::hear(const SDL_WindowEvent& event, World& world) {
  switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
      return world.toBackground();
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return world.loseFocus();
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      world.toFront();
      synchronise(true);
      [[fallthrough]];
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      return screen_->forgetFrame();
    default:
      return;
  }
}

void Window::draw(World& world) {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_.get(), &width, &height);
  screen_->fit(width, height);
  screen_->begin();
  world.draw(*screen_);
  // A graphics card keeps nothing from one frame to the next.
  const std::vector<SDL_Rect> drawn = screen_->end(!software_);
  if (software_ && !drawn.empty())
    SDL_UpdateWindowSurfaceRects(window_.get(), drawn.data(), static_cast<int>(drawn.size()));
  if (!software_ && !drawn.empty()) present();
  world.frameShown();
  screen_->employ(*artists_);  // the first picture is whole from the start
  if (!expected_.empty() && screen_->expect(expected_.back(), faceSide)) expected_.pop_back();
}

// Wayland's desktops hold each picture of a covered window back, for ten of the monitor's refreshes or up to a second.
// The game makes up for that, and at the second such picture, when it is no mere hitch, it leaves the monitor's rhythm
// until the player is back.
void Window::present() {
  constexpr double late = 0.08, latest = 2;  // seconds; for shorter waits the pace makes up by itself
  const double before = stopwatchSeconds();
  SDL_RenderPresent(renderer_.get());
  const double waited = stopwatchSeconds() - before;
  heldBack_ = synchronised_ && waited > late ? heldBack_ + 1 : 0;
  if (heldBack_ > 0) pace_.excuse(std::min(waited, latest));
  if (heldBack_ > 1) synchronise(false);
}

void Window::synchronise(bool on) {
  if (software_ || on == synchronised_) return;
  SDL_RenderSetVSync(renderer_.get(), on);
  synchronised_ = on;
}

void takePicture(World& world, Artwork& artwork, const std::string& file, int width, int height) {
  const Surface surface = newSurface(width, height);
  const Renderer renderer(SDL_CreateSoftwareRenderer(surface.get()));
  if (!renderer) fail("Nothing can be drawn");
  Screen screen(renderer.get(), *artwork.fonts, artwork.pictures);
  screen.fit(width, height);
  screen.begin();
  world.draw(screen);
  screen.end();
  if (IMG_SavePNG(surface.get(), file.c_str()) != 0) fail(file);
}

}  // namespace mirewell
