/*
 * Opens and closes the title's list of tools by showing and hiding one object.
 */
#include "start/select_screen.h"

namespace mirewell {

void TakeOverScreenDirector::Open_SelectScreen() { selectScreen->show(); }

void TakeOverScreenDirector::Button_CloseScreen() { selectScreen->hide(); }

}  // namespace mirewell
