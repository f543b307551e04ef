/*
 * Reads lists of links from data files and shows them as rows or as single buttons. Waking loads
 * and filters a list, enabling fills the rows, and a tap follows the link and fills the rows
 * again. The support list differs in what filledIn returns, which uses the user id noted at login.
 * A single button looks its link up once, on waking.
 */
#include "menu/link_list.h"

#include <algorithm>
#include <filesystem>

#include "backend/sign_in.h"
#include "core/tables.h"
#include "engine/world.h"

namespace mirewell {
namespace {

const bool supportKnowsThePlayer = onLogin(LoginTurn::Support, [](const Login& login) {
  if (auto* support = World::current().root().findComponent<CustomerSupportDirector>()) {
    support->signedInAs = login.session.userId;
  }
});

std::vector<WebLink> linksOf(const std::string& list) {
  return readList<WebLink>("menu/links/" + list + ".json", "links");
}

// Reading is the check itself, so the links it yields are dropped.
const bool everyListReads = checkWithTheTables([] {
  for (const auto& file : std::filesystem::directory_iterator(World::current().dataFolder + "/data/menu/links")) {
    if (file.path().extension() == ".json") linksOf(file.path().stem());
  }
});

}  // namespace

void LinkList::configure(Attributes& attributes) {
  list_ = attributes.text("links");
  names_ = attributes.flag("names", false);
}

void LinkList::awake() { setLinks(linksOf(list_)); }

void LinkList::setLinks(std::vector<WebLink> links) {
  // Must come before the visibility test: a list whose links all lead nowhere ends up empty and
  // hides, unless names are wanted.
  if (!names_) std::erase_if(links, [](const WebLink& link) { return !link.leadsSomewhere(); });
  links_ = std::move(links);
  object().show(!links_.empty());
}

void LinkList::OpenLink() {
  const WebLink& link = links_[rows_->tapped()];
  followLink(link, saved<MenuData>(), *world().phone, filledIn(link));
  // Row i is filled from link i, which OpenLink relies on. Filling again brings the bonus marks up
  // to date.
  showLinks();
}

void LinkList::showLinks() {
  rows_->fill(links_.size(), [&](Object& row, size_t i) {
    const WebLink& link = links_[i];
    row.standFor(link.title);
    present(row, {{"linkPicture", link.picture},
                  {"linkTitle", link.title},
                  {"linkNote", link.note},
                  {"linkBonus", linkBonusWaits(link, saved<MenuData>())},
                  {"linkBonusAmount", "+" + std::to_string(linkBonus.amount)},
                  {"OpenLink", link.leadsSomewhere()}});
  });
}

std::string CustomerSupportDirector::filledIn(const WebLink& form) const {
  return supportNote(form, signedInAs, *world().phone);
}

void LinkButton::awake() {
  const size_t slash = name_.find('/');
  // For "events/HP_TakeOver" the list is "events" and the key is "HP_TakeOver".
  const std::vector<WebLink> links = linksOf(name_.substr(0, slash));
  const auto link = std::ranges::find(links, name_.substr(slash + 1), &WebLink::key);
  if (link == links.end()) return world().report({"there is no link \"" + name_ + "\""});
  setLink(*link);
}

void LinkButton::setLink(WebLink link) {
  link_ = std::move(link);
  object().show(link_.leadsSomewhere());
}

void LinkButton::OpenLink() { followLink(link_, saved<MenuData>(), *world().phone); }

}  // namespace mirewell
