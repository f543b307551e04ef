// The menu's four tabs that are lists of links (events, support, credits, collaborations), and a link by itself. What
// has no address yet is not offered.
#pragma once

#include <vector>

#include "engine/widgets.h"
#include "menu/web_links.h"

namespace mirewell {

// <column components="LinkList" links="events">: shows data/menu/links/events.json in its "linkRows", and hides when
// there is nothing to show. With names="true" a row is worth reading without an address too.
class LinkList : public Component {
 public:
  void OpenLink();
  ACTIONS(OpenLink)

  void setLinks(std::vector<WebLink> links);
  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override { showLinks(); }
  bool empty() const { return links_.empty(); }

 private:
  virtual std::string filledIn(const WebLink&) const { return {}; }
  void showLinks();

  Wired<Rows> rows_{this, "linkRows"};
  std::string list_;
  bool names_ = false;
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

// <button components="LinkButton" link="events/HP_TakeOver" tap="OpenLink">: one link of such a list.
class LinkButton : public Component {
 public:
  void OpenLink();
  ACTIONS(OpenLink)

  void setLink(WebLink link);
  void configure(Attributes& attributes) override { name_ = attributes.text("link"); }
  void awake() override;

 private:
  std::string name_;
  WebLink link_;
};
COMPONENT(LinkButton);

}  // namespace mirewell
