// The three offers that can be taken once, or once a month, and the ticket that one of them sells.
#pragma once

#include <string>
#include <vector>

#include "economy/currency.h"
#include "engine/task.h"

namespace mirewell {

struct CharacterRow;

enum class SpecialOffer { ChristmasSkin, SelectTicket, BlueStones };
constexpr int64_t monthlyBlueStones = 1000;

Amount priceOf(SpecialOffer offer);
bool isTaken(SpecialOffer offer);  // also of a ticket that could bring nobody
Task<bool> buy(SpecialOffer offer);

constexpr const char* selectTicketDetails =
    "召喚では会えない★5キャラクターを、\nひとり選んで迎えられます。\n選択券は、この1枚しか手に入りません。\n"
    "総力戦でもいずれ会えるので、お早めに。";
// Those of the ticket's characters who have not joined yet.
std::vector<const CharacterRow*> selectTicketCandidates();
// False, and the ticket stays, for anybody else.
Task<bool> useSelectTicket(std::string name);

}  // namespace mirewell
