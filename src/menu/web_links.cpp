/*
 * Decides where a menu link leads, whether it pays a bonus, and what a message to support says
 * about the player. followLink stops at an address that is not a web address, claims the bonus
 * through the flag that bonusOf finds by the link's key, and then opens the address with its form
 * field filled in. supportNote puts ids, device, game version and skin levels into lines of text.
 */
#include "menu/web_links.h"

#include <algorithm>
#include <cctype>

#include "core/game_logger.h"
#include "records/shop_data.h"
#include "records/skin_data.h"

namespace mirewell {
namespace {

// The links that pay a bonus, in the order of MenuData::is_ClickedLink.
constexpr std::array<std::string_view, linkCount> bonusLinks{
    "OfficialTwitter", "QuennaChannel", "YorraTwitter", "QuillmoorLink", "DovrinTwitter", "SethraYoutubeChannel"};

std::optional<size_t> bonusOf(const WebLink& link) {
  const auto found = std::ranges::find(bonusLinks, link.key);
  if (found == bonusLinks.end()) return std::nullopt;
  return found - bonusLinks.begin();
}

std::string percentEncoded(const std::string& text) {
  constexpr std::string_view digits = "0123456789ABCDEF", harmless = "-._~";
  std::string encoded;
  for (const char letter : text) {
    // A plain char may be negative, which isalnum does not accept and which would spoil the
    // division below. Bytes from 128 up, as in Japanese UTF-8 text, are always escaped. A space is
    // 32, so 32 / 16 = 2 and 32 % 16 = 0 make "%20".
    const auto byte = static_cast<unsigned char>(letter);
    if ((byte < 128 && std::isalnum(byte)) || harmless.find(letter) != std::string_view::npos) {
      encoded += letter;
    } else {
      encoded += {'%', digits[byte / 16], digits[byte % 16]};
    }
  }
  return encoded;
}

std::string addressWith(const WebLink& form, const std::string& value) {
  if (form.field.empty()) return form.address;
  std::string address = form.address;
  // The parameter has to stand before a fragment, and a '?' inside the fragment does not start a
  // query. With field "id" and value "7", "form?a=1#top" becomes "form?a=1&id=7#top", and
  // "form#top" becomes "form?id=7#top".
  const size_t end = std::min(address.find('#'), address.size());
  const char* joint = address.find('?') < end ? "&" : "?";
  return address.insert(end, joint + percentEncoded(form.field) + "=" + percentEncoded(value));
}

std::string idLine(const WebLink& form, const std::optional<std::string>& signedInAs) {
  constexpr size_t shortestId = 32;
  const std::string unknown = "IDを取得できませんでした。", &stored = saved<ShopData>().gs2AccountUserID;
  if (signedInAs) return "ID:" + *signedInAs;
  // This form wants a stored id of at least 32 bytes and otherwise shows the failure text alone;
  // the other forms take any id that is not empty.
  if (form.key == "InquiryForm") return stored.size() >= shortestId ? "ID:" + stored : unknown;
  return "ID:" + (stored.empty() ? unknown : stored);
}

std::string without(std::string text, const std::string& word) {
  // The word must not be empty: it would be found again at the same place and the loop would not
  // end.
  for (size_t at = text.find(word); at != std::string::npos; at = text.find(word, at)) text.erase(at, word.size());
  return text;
}

}  // namespace

void fields(Fields& f, WebLink& link) {
  f("key", link.key);
  f("title", link.title);
  f("note", link.note);
  f("picture", link.picture);
  f("address", link.address);
  f("field", link.field);
}

bool WebLink::leadsSomewhere() const { return address.starts_with("https://") || address.starts_with("http://"); }

bool linkBonusWaits(const WebLink& link, const MenuData& menu) {
  const auto bonus = bonusOf(link);
  return link.leadsSomewhere() && bonus && !menu.is_ClickedLink[*bonus];
}

void followLink(const WebLink& link, MenuData& menu, Phone& phone, const std::string& filledIn) {
  if (!link.leadsSomewhere()) return;
  if (const auto bonus = bonusOf(link)) claim(menu.is_ClickedLink[*bonus], linkBonus);
  phone.openLink(addressWith(link, filledIn));
}

std::string supportNote(const WebLink& form, const std::optional<std::string>& signedInAs, const Phone& phone) {
  const DeviceTexts device = phone.texts();
  const std::string firstId = phone.preference(cachedUserId);
  std::string skins;
  for (const int level : saved<SkinData>().levels) skins += std::to_string(level);
  return idLine(form, signedInAs) + "\nPPID:" + (firstId.empty() ? "なし" : firstId) +
         "\nOS:" + without(device.system, "iOS") + "\nModel:" + device.model + "\nVersion:" + gameVersion +
         "\nOther:" + skins;
}

}  // namespace mirewell
