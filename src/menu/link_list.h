// The menu's four tabs that are lists of links: events, support, credits and collaborations.
#pragma once

#include <vector>

#include "engine/widgets.h"
#include "menu/web_links.h"

namespace mirewell {

// <column components="LinkList" links="events">: shows data/menu/links/events.json in its "linkRows".
class LinkList : public Component {
 public:
  void OpenLink();
  ACTIONS(OpenLink)

  void setLinks(std::vector<WebLink> links);
  void configure(Attributes& attributes) override { file_ = "menu/links/" + attributes.text("links") + ".json"; }
  void onEnable() override;

 private:
  virtual std::string filledIn(const WebLink&) const { return {}; }
  void showLinks();

  Wired<Rows> rows_{this, "linkRows"};
  std::string file_;
  std::vector<WebLink> links_;
};
COMPONENT(LinkList);

// Its links are forms, which open with the player's id and device filled in.
class CustomerSupportDirector : public LinkList {
 public:
  std::optional<std::string> signedInAs;

 private:
  std::string filledIn(const WebLink& form) const override;
};
COMPONENT(CustomerSupportDirector);

}  // namespace mirewell
