// Reads scene files, with their includes and blocks, and builds their objects.
#include "engine/scene.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/animation.h"
#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {

// Nodes are only handles into this document, so whoever keeps a node, as Template does, must also
// keep the file alive; hence it is shared.
struct SceneFile {
  std::string name;
  pugi::xml_document document;
};

// --- attributes ------------------------------------------------------------------------------------------------------

Attributes::Attributes(const pugi::xml_node& node, World& world, std::vector<std::string>& faults, std::string place)
    : node_(node), world_(world), faults_(faults), place_(std::move(place)) {}

// An attribute that no `take` asked for is a fault, which catches misspelt names. So one
// Attributes has to serve all components of its element and end only after they are configured.
Attributes::~Attributes() {
  for (const auto& attribute : node_.attributes()) {
    if (std::ranges::find(taken_, attribute.name()) == taken_.end()) {
      fault("nothing reads the attribute \"" + std::string(attribute.name()) + "\"");
    }
  }
}

void Attributes::fault(const std::string& what) { faults_.push_back(place_ + ": " + what); }

// Asking this does not count as reading: an attribute that is only tested here is still reported
// as unread.
bool Attributes::has(const char* name) const { return node_.attribute(name); }

const char* Attributes::take(const char* name) {
  taken_.push_back(name);
  const auto attribute = node_.attribute(name);
  return attribute ? attribute.value() : nullptr;
}

std::string Attributes::text(const char* name, const std::string& otherwise) {
  const char* value = take(name);
  return value ? value : otherwise;
}

// The whole value has to be a number: "12px" is a fault and yields 12, an empty value is a fault
// and yields 0. Faults are only gathered, so reading goes on.
float Attributes::number(const char* name, float otherwise) {
  const char* value = take(name);
  if (!value) return otherwise;
  char* end = nullptr;
  const float number = std::strtof(value, &end);
  if (end == value || *end) fault("\"" + std::string(value) + "\" is no number");
  return number;
}

bool Attributes::flag(const char* name, bool otherwise) {
  const char* value = take(name);
  if (!value) return otherwise;
  const std::string_view word = value;
  if (word != "true" && word != "false") fault("\"" + std::string(word) + "\" is neither true nor false");
  return word == "true";
}

Box Attributes::box(const char* name, Box otherwise) {
  const char* value = take(name);
  if (!value) return otherwise;
  std::istringstream numbers(value);
  Box box;
  if (!(numbers >> box.x >> box.y >> box.w >> box.h)) fault("\"" + std::string(value) + "\" is not four numbers");
  return box;
}

Colour Attributes::colour(const char* name, Colour otherwise) {
  const char* value = take(name);
  if (!value) return otherwise;
  const Colour* colour = world_.theme.colour(value);
  if (!colour) fault("no colour is called \"" + std::string(value) + "\"");
  return colour ? *colour : otherwise;
}

Look Attributes::look(const char* name, const std::string& otherwise) {
  const std::string wanted = text(name, otherwise);
  const Look* look = world_.theme.look(wanted);
  if (!look) fault("no look is called \"" + wanted + "\"");
  return look ? *look : Look{};
}

// Line breaks of the file are for the eye; <br/> breaks a line on the screen.
std::string Attributes::content() const {
  std::string text;
  for (const auto& part : node_.children()) {
    if (std::string_view(part.name()) == "br") text += '\n';
    if (part.type() != pugi::node_pcdata && part.type() != pugi::node_cdata) continue;
    std::istringstream lines(part.value());
    for (std::string line; std::getline(lines, line);) {
      const size_t start = line.find_first_not_of(" \t\r");
      // Each line is trimmed and joined to the one before with nothing between, so "ab" and "cd"
      // on two lines give "abcd".
      if (start != std::string::npos) text += line.substr(start, line.find_last_not_of(" \t\r") - start + 1);
    }
  }
  return text;
}

// --- building --------------------------------------------------------------------------------------------------------

namespace {

using Kind = Arrangement::Kind;

struct Element {
  Kind arrangement;
  std::vector<std::string_view> components;
  const char* look = nullptr;  // the plate it has unless `fill` says otherwise
};

// Null for a name that is not in the table. Expander asks here as well, so a name listed here is
// never looked for among the blocks.
const Element* elementNamed(std::string_view name) {
  static const std::map<std::string_view, Element> elements{
      {"scene", {Kind::Free, {}}},
      {"canvas", {Kind::Free, {}}},
      {"panel", {Kind::Free, {}}},
      {"row", {Kind::Row, {}}},
      {"column", {Kind::Column, {}}},
      {"grid", {Kind::Grid, {}}},
      {"space", {Kind::Free, {}}},
      {"scroll", {Kind::Column, {"Scroll"}}},
      {"list", {Kind::Column, {"Scroll", "Rows"}}},
      {"rows", {Kind::Column, {"Rows"}}},
      {"gauge", {Kind::Free, {"Gauge"}}},
      {"tabs", {Kind::Column, {"Tabs"}}},
      {"text", {Kind::Free, {"Text"}}},
      {"picture", {Kind::Free, {"Picture"}}},
      {"button", {Kind::Free, {"Button"}, "button"}},
      {"slider", {Kind::Free, {"Slider"}}},
      {"toggle", {Kind::Free, {"Toggle"}}},
      {"input", {Kind::Free, {"TextInput"}}},
  };
  const auto found = elements.find(name);
  return found == elements.end() ? nullptr : &found->second;
}

bool isElement(const pugi::xml_node& node) { return node.type() == pugi::node_element; }

std::string describe(const pugi::xml_node& node, const std::string& file) {
  const std::string id = node.attribute("id").value();
  return file + ": <" + node.name() + (id.empty() ? "" : " id=\"" + id + "\"") + ">";
}

}  // namespace

// Makes the objects of one file or template. Nothing is awake until all of them stand and are connected.
class SceneBuilder {
 public:
  SceneBuilder(std::shared_ptr<SceneFile> file, std::string name, std::vector<std::string>& faults)
      : file_(std::move(file)), name_(std::move(name)), faults_(faults) {}

  // A builder is for one build, since made_ is never emptied. The order matters: all objects stand
  // before wires are connected, connecting is done before the first awake, and only then does
  // refreshLive enable what is shown. Under a hidden parent nothing is enabled until that parent
  // is shown.
  Object& build(const pugi::xml_node& node, Object& parent) {
    Object& object = make(node, parent);
    connect();
    for (size_t i = 0; i < made_.size(); ++i) logged([&] { made_[i]->awake(); });
    object.refreshLive();
    return object;
  }

 private:
  Object& make(const pugi::xml_node& node, Object& parent) {
    World& world = parent.world();
    parent.children_.push_back(std::make_unique<Object>(world, &parent, node.attribute("id").value()));
    Object& object = *parent.children_.back();
    const std::string place = describe(node, name_);
    const Element* element = elementNamed(node.name());
    if (!element) {
      // Building goes on with an empty object, so that one run gathers more than the first fault.
      // What lies inside this element is not looked at.
      faults_.push_back(place + ": unknown element");
      return object;
    }
    Attributes attributes(node, world, faults_, place);
    readPlace(object, *element, attributes);
    addComponents(object, *element, attributes);
    if (auto* rows = object.get<Rows>()) {
      // The first element inside is not built but kept as the pattern for the rows; other children
      // are passed over.
      rows->setTemplate(Template(file_, node.find_child(isElement)));
    } else {
      makeChildren(node, object);
    }
    return object;
  }

  void makeChildren(const pugi::xml_node& node, Object& object) {
    for (const auto& child : node.children()) {
      if (child.type() == pugi::node_element && std::string_view(child.name()) != "br") make(child, object);
    }
  }

  void readPlace(Object& object, const Element& element, Attributes& attributes) {
    // Already used by `make`; read here only so that it does not count as unread.
    attributes.text("id");
    object.tag = attributes.text("tag");
    // Set directly, because `show` could turn the object live before it has components, and the
    // refreshLive at the end of `build` would then see no change and enable none of them.
    object.on_ = attributes.flag("shown", true);
    object.blocksTaps = attributes.flag("blocks", attributes.has("fill"));
    object.place.at = attributes.box("at", object.place.at);
    object.place.weight = attributes.number("weight", 1);
    object.place.opacity = attributes.number("opacity", 1);
    if (attributes.text("size") == "auto") {
      object.place.natural = true;
    } else {
      object.place.size = attributes.number("size", 0);
    }
    Arrangement& arrangement = object.arrangement;
    arrangement.kind = element.arrangement;
    arrangement.gap = attributes.number("gap", 0);
    arrangement.pad = attributes.number("pad", 0);
    arrangement.columns = static_cast<int>(attributes.number("columns", 1));
    arrangement.cellHeight = attributes.number("rowSize", 0);
    // Either attribute turns whatever element it stands on into a grid: a panel with columns="3"
    // is one. A horizontal Scroll overrules this in addComponents.
    if (arrangement.columns > 1 || arrangement.cellHeight > 0) arrangement.kind = Kind::Grid;
  }

  // Adds in a fixed order: the plate, the element's own components, animator, particles, then
  // those the file names. The same order holds for awake, for enabling and for the search for an
  // operation.
  void addComponents(Object& object, const Element& element, Attributes& attributes) {
    if (attributes.has("fill")) {
      add(object, "Plate", attributes);
    } else if (element.look) {
      add(object, "Plate", attributes);
      object.get<Plate>()->look = attributes.look("look", element.look);
    }
    for (const auto component : element.components) add(object, component, attributes);
    if (attributes.has("animation") || attributes.has("motions")) add(object, "Animator", attributes);
    if (attributes.has("particles")) add(object, "Particles", attributes);
    if (auto* scroll = object.get<Scroll>()) {
      object.clips = true;
      if (scroll->horizontal) object.arrangement.kind = Kind::Row;
    }
    std::istringstream names(attributes.text("components"));
    for (std::string name; names >> name;) add(object, name, attributes);
    if (object.get<Button>()) addLabel(object, attributes.content());
  }

  // The words inside a button stand on its plate in the plate's ink.
  static void addLabel(Object& button, const std::string& words) {
    if (words.empty()) return;
    button.children_.push_back(std::make_unique<Object>(button.world(), &button, ""));
    Object& label = *button.children_.back();
    // A margin of a twentieth on each side: 0.05 + 0.9 + 0.05 = 1. The text is awake as soon as it
    // is added, ahead of the other components, but it is enabled only when `build` brings the tree
    // to life.
    label.place.at = {0.05f, 0.05f, 0.9f, 0.9f};
    label.add<Text>().write(words, button.get<Plate>()->look);
  }

  void add(Object& object, std::string_view name, Attributes& attributes) {
    const ComponentMaker maker = componentMaker(name);
    if (!maker) {
      attributes.fault("no component is called \"" + std::string(name) + "\"");
      return;
    }
    auto component = maker();
    Component& made = *component;
    // Added before it is configured, so that `configure` can use object() and world(). This `add`
    // does not wake the component; made_ keeps it for `connect` and `build`.
    object.add(std::move(component));
    made.configure(attributes);
    made_.push_back(&made);
  }

  // Waits until the whole tree stands, since a wire may name an element further down the file.
  // Operations are checked here too, so a misspelt one is reported on building and not first at
  // the tap. Both searches go on beyond the root of this build, into the parents it was put under.
  void connect() {
    for (Component* component : made_) {
      for (WiredBase* wire : component->wires_) {
        if (wire->connect(component->object())) continue;
        faults_.push_back(name_ + ": a component of <" + component->object().id() + "> finds no \"" + wire->id() +
                          "\"");
      }
      if (const auto* touchable = dynamic_cast<Touchable*>(component)) {
        for (const std::string& operation : touchable->operations()) {
          if (!component->object().offers(operation)) {
            faults_.push_back(name_ + ": nothing offers the operation \"" + operation + "\"");
          }
        }
      }
    }
  }

  std::shared_ptr<SceneFile> file_;
  std::string name_;
  std::vector<std::string>& faults_;
  std::vector<Component*> made_;
};

// --- files -----------------------------------------------------------------------------------------------------------

namespace {

// What cannot be read or parsed throws, as half a document is nothing to build from. The
// whitespace option keeps blank text only where it is the sole child of its element.
void loadInto(pugi::xml_document& document, const std::string& path) {
  const auto result = document.load_file(path.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  if (!result) {
    throw std::runtime_error(path + ": " + result.description() + " at byte " + std::to_string(result.offset));
  }
}

using Parameters = std::map<std::string, std::string, std::greater<>>;  // "titleLook" comes before "title"

std::string withValues(std::string text, const Parameters& parameters) {
  for (const auto& [name, value] : parameters) {
    const std::string mark = "$" + name;
    // Goes on behind the inserted value, so a value that contains its own mark does not loop for
    // ever. With "Shop" for title, the text "$title!" becomes "Shop!".
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos; at += value.size()) {
      text.replace(at, mark.size(), value);
    }
  }
  return text;
}

void fillIn(pugi::xml_node node, const Parameters& parameters, const pugi::xml_node& use) {
  for (pugi::xml_node child = node.first_child(), next; child; child = next) {
    next = child.next_sibling();
    if (child.type() == pugi::node_pcdata) child.set_value(withValues(child.value(), parameters).c_str());
    for (auto attribute : child.attributes()) attribute.set_value(withValues(attribute.value(), parameters).c_str());
    const bool isContent = std::string_view(child.name()) == "content";
    if (isContent) {
      // What the user wrote inside the block's element takes the place of `content`. It goes in
      // before the current child, so this loop never visits it and its own marks stay as they are.
      for (const auto& given : use.children()) node.insert_copy_before(given, child);
    }
    // Tested after the values are filled in: if="$icon" drops the element when icon is empty. Any
    // other text keeps it, even "false".
    if (isContent || (child.attribute("if") && !*child.attribute("if").value())) {
      node.remove_child(child);
    } else {
      child.remove_attribute("if");
      fillIn(child, parameters, use);
    }
  }
}

// Makes of a block what its user has asked for.
void applyBlock(pugi::xml_node block, const pugi::xml_node& use) {
  Parameters parameters;
  for (const auto& parameter : block.attributes()) {
    // The block's own attributes name its parameters and hold their defaults: with title="Shop" on
    // the block, a user who gives no title gets "Shop".
    parameters[parameter.name()] = use.attribute(parameter.name()).as_string(parameter.value());
  }
  fillIn(block, parameters, use);
  pugi::xml_node root = block.find_child(isElement);
  for (const auto& given : use.attributes()) {
    const std::string name = given.name();
    if (name == "file" || parameters.contains(name)) continue;
    // What is no parameter lands on the block's root element and replaces the value there. Only
    // components are added to: "A" in the block and "B" from the user give "A B".
    pugi::xml_attribute own = root.attribute(given.name());
    if (!own) own = root.append_attribute(given.name());
    own.set_value(((name == "components" ? own.value() + std::string(" ") : "") + given.value()).c_str());
  }
}

// Parts each <tab> into its button and its page.
void partTabs(pugi::xml_node tabs) {
  pugi::xml_node strip = tabs.append_child("row"), pages = tabs.append_child("panel");
  strip.append_attribute("size") = tabs.attribute("stripSize").as_string("96");
  strip.append_attribute("gap") = "12";
  tabs.remove_attribute("stripSize");
  // Each pass moves one tab out of `tabs`, which is what ends the loop. Buttons and pages grow in
  // step, so the third button belongs to the third page.
  while (pugi::xml_node tab = tabs.child("tab")) {
    pugi::xml_node button = strip.append_child("button");
    button.append_attribute("look") = "tab";
    button.append_attribute("id") = tab.attribute("id").value();
    button.text() = tab.attribute("title").value();
    tab.remove_attribute("id");
    tab.remove_attribute("title");
    pages.append_move(tab).set_name("panel");
  }
}

// Puts included files and blocks where they are named. Each file is read once.
class Expander {
 public:
  explicit Expander(std::string folder) : folder_(std::move(folder)) {}

  void expand(pugi::xml_node node) {
    if (std::string_view(node.name()) == "tabs" && node.child("tab")) partTabs(node);
    for (pugi::xml_node child = node.first_child(), next; child; child = next) {
      next = child.next_sibling();
      const std::string file = fileOf(child);
      if (file.empty()) {
        expand(child);
        continue;
      }
      // A copy, because the same file may be used again with other values, and the cached document
      // must stay as it was read.
      pugi::xml_document copy;
      copy.reset(read(file));
      const pugi::xml_node block = copy.child("block"), content = block ? block : copy.root();
      // Filled in before going deeper, so a block inside this one receives finished values instead
      // of marks.
      if (block) applyBlock(block, child);
      expand(content);
      for (const auto& piece : content.children()) node.insert_copy_before(piece, child);
      node.remove_child(child);
    }
  }

 private:
  // Empty for what stays as it is. An unknown name without a block file also ends here, and
  // SceneBuilder reports it later as an unknown element. An element called card leads to
  // blocks/card.xml in the scenes folder.
  std::string fileOf(const pugi::xml_node& node) const {
    const std::string name = node.name();
    if (name == "include") return node.attribute("file").value();
    if (!isElement(node) || name == "br" || elementNamed(name)) return "";
    const std::string block = "blocks/" + name + ".xml";
    return files_.contains(block) || std::filesystem::exists(folder_ + block) ? block : "";
  }
  const pugi::xml_document& read(const std::string& file) {
    const auto [place, isNew] = files_.try_emplace(file);
    if (isNew) loadInto(place->second, folder_ + file);
    return place->second;
  }

  std::string folder_;
  std::map<std::string, pugi::xml_document> files_;
};

}  // namespace

// Includes and blocks are resolved in the result, so a scene and its templates can be built from
// it again and again without reading the files anew.
std::shared_ptr<SceneFile> readScene(const std::string& dataFolder, const std::string& name) {
  auto file = std::make_shared<SceneFile>();
  file->name = name;
  const std::string folder = dataFolder + "/scenes/";
  loadInto(file->document, folder + name + ".xml");
  Expander(folder).expand(file->document);
  return file;
}

void buildScene(const std::shared_ptr<SceneFile>& file, Object& parent, std::vector<std::string>& faults) {
  SceneBuilder(file, file->name, faults).build(file->document.document_element(), parent);
}

// These members are defined here because the unique_ptr needs the complete xml_node to delete it.
Template::Template() = default;
Template::Template(std::shared_ptr<SceneFile> file, const pugi::xml_node& node)
    : file_(std::move(file)), node_(std::make_unique<pugi::xml_node>(node)) {}
Template::Template(Template&&) noexcept = default;
Template& Template::operator=(Template&&) noexcept = default;
Template::~Template() = default;

// Each call builds, connects and wakes a new object. The caller gets no list of faults, so they go
// to the world. Only a template that was given a node can build.
Object& Template::build(Object& parent) const {
  std::vector<std::string> faults;
  Object& object = SceneBuilder(file_, file_->name, faults).build(*node_, parent);
  parent.world().report(faults);
  return object;
}

}  // namespace mirewell
