/*
 * Plays the game from lines of text. drive() hands each line to the Driver, which looks its first
 * word up in a table of commands; the command reads its own arguments from the rest of the line
 * and returns the answer. Commands act through a Player, the World or the saved records. Anything
 * that cannot be done is thrown, and drive() turns it into an error answer.
 */
#include "start/drive.h"

#include <functional>
#include <istream>
#include <map>
#include <ostream>
#include <sstream>

#include "records/player_data.h"
#include "start/game.h"
#include "start/player.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

constexpr const char* help =
    "tap ID | hold ID SECONDS | type ID TEXT | slide ID VALUE | wait SECONDS | text ID | shown ID | place ID | list | "
    "scene | shot FILE.png [WIDTH] | background SECONDS | back | set RECORD.field VALUE | get RECORD.field | "
    "veteran | quit";
constexpr int pictureWidth = 540;

// Refuses negative numbers as well as missing ones, which covers times and the values of `slide`.
double number(std::istream& words) {
  double value = 0;
  if (!(words >> value) || value < 0) throw NotPossible("a number is missing");
  return value;
}

std::string word(std::istream& words) {
  std::string next;
  if (!(words >> next)) throw NotPossible("a name is missing");
  return next;
}

// Keeps spaces inside the text and drops those before it. Nothing left gives an empty text, not an
// error, so `type ID` alone types an empty one.
std::string rest(std::istream& words) {
  std::string text;
  std::getline(words >> std::ws, text);
  return text;
}

// "CharacterData.CharacterDatas.ユイナ.levelHp": a record, and the way to a field by the names in its file.
struct Field {
  // Splits at the first dot: the example gives the record CharacterData and the path
  // CharacterDatas.ユイナ.levelHp. If the record's names have an outer level, it is put before the
  // path, so callers need not write it.
  explicit Field(const std::string& name)
      : record(SaveRecords::current().named(name.substr(0, name.find('.')))), path(name.substr(name.find('.') + 1)) {
    if (record.names().outer) path = record.names().outer + ("." + path);
  }
  PlayerDataBase& record;
  std::string path;
};

// The record is read anew and repaired, so screens that are open do not know of it: best done on the title.
void setField(std::istream& words) {
  const Field field(word(words));
  // The whole record goes out as JSON, is changed at one place and is taken back, so a value
  // passes through the same reading as the rest of the record.
  field.record.take(withJsonAt(field.record.ExportJson(), field.path, rest(words)));
  runRepairs();
}

std::string getField(std::istream& words) {
  const Field field(word(words));
  return jsonAt(field.record.ExportJson(), field.path);
}

// The commands capture `this`, so a Driver must stay where it was built: a copy's table would
// still act on the first one.
class Driver {
 public:
  explicit Driver(Game& game) : game_(game), world_(game.world()), player_(world_) {}

  std::string run(const std::string& line) {
    std::istringstream words(line);
    const std::string command = word(words);
    const auto found = commands_.find(command);
    // The help goes along with the error, so a mistyped command lists the right ones.
    if (found == commands_.end()) throw NotPossible("unknown command \"" + command + "\"; " + help);
    return found->second(words);
  }

 private:
  std::string list() {
    std::string all;
    for (const std::string& entry : player_.tappable()) all += (all.empty() ? "" : " | ") + entry;
    return all.empty() ? "nothing" : all;
  }
  std::string place(const std::string& target) {
    const Vec at = player_.place(target);
    return std::to_string(static_cast<int>(at.x)) + " " + std::to_string(static_cast<int>(at.y));
  }
  // For commands that have nothing to tell. An exception from the action passes through, so "ok"
  // means it ran to its end.
  std::string done(const std::function<void()>& action) {
    action();
    return "ok";
  }
  void shoot(std::istream& words) {
    const std::string file = word(words);
    int width = 0;
    // A missing, unreadable or non-positive width falls back to 540, which gives a height of 540 *
    // 16 / 9 = 960.
    if (!(words >> width) || width <= 0) width = pictureWidth;
    takePicture(world_, game_.artwork(), file, width, width * 16 / 9);
  }
  std::string away(double seconds) {
    // The game is sent away and brought back at once; the time it was gone is only passed on as a
    // number.
    world_.toBackground();
    world_.toFront(seconds);
    return "ok";
  }

  Game& game_;
  World& world_;
  Player player_;
  using Words = std::istream;
  const std::map<std::string, std::function<std::string(Words&)>> commands_{
      {"tap", [this](Words& w) { return done([&] { player_.tap(word(w)); }); }},
      {"hold",
       [this](Words& w) {
         // Read in a statement of its own: C++ does not fix the order in which arguments are
         // evaluated, so word() and number() in one call could take each other's words.
         const std::string target = word(w);
         return done([&] { player_.hold(target, number(w)); });
       }},
      {"type",
       [this](Words& w) {
         const std::string target = word(w);
         return done([&] { player_.type(target, rest(w)); });
       }},
      {"slide",
       [this](Words& w) {
         const std::string target = word(w);
         // Fractions are cut off: 7.9 slides to 7.
         return done([&] { player_.slide(target, static_cast<int>(number(w))); });
       }},
      {"wait", [this](Words& w) { return done([&] { world_.advance(number(w)); }); }},
      {"text", [this](Words& w) { return player_.text(word(w)); }},
      {"shown", [this](Words& w) { return std::string(player_.shown(word(w)) ? "yes" : "no"); }},
      {"place", [this](Words& w) { return place(word(w)); }},
      {"list", [this](Words&) { return list(); }},
      {"scene", [this](Words&) { return world_.scene(); }},
      {"shot", [this](Words& w) { return done([&] { shoot(w); }); }},
      {"back", [this](Words&) { return done([&] { world_.key(World::Key::Back); }); }},
      {"set", [this](Words& w) { return done([&] { setField(w); }); }},
      {"get", getField},
      {"veteran", [this](Words&) { return done(passAllTutorials); }},  // on the title: no comic, no tutorials
      {"background", [this](Words& w) { return away(number(w)); }},
      {"quit", [this](Words&) { return done([&] { world_.quit(); }); }},
  };
};

}  // namespace

// Returns 1 if any command failed and 0 otherwise; a failure does not stop the lines after it.
// Blank lines get no answer.
int drive(Game& game, std::istream& commands, std::ostream& answers) {
  Driver driver(game);
  int status = 0;
  // quitting() is asked before the next line is read, so after `quit` the loop does not wait for
  // more input.
  for (std::string line; !game.world().quitting() && std::getline(commands, line);) {
    if (line.find_first_not_of(" \t\r") == std::string::npos) continue;
    try {
      // std::endl flushes, so a program at the other end of a pipe gets each answer before it
      // sends the next command.
      answers << driver.run(line) << std::endl;
    } catch (const std::exception& error) {
      answers << "error " << error.what() << std::endl;
      status = 1;
    }
  }
  return status;
}

}  // namespace mirewell
