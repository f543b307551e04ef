// Gives the player what a mail brings.
#pragma once

#include "backend/mail.h"
#include "engine/task.h"

namespace mirewell {

Task<> give(Mail mail);  // and saves it

}  // namespace mirewell
