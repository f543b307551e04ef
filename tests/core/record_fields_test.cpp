// Every record survives its way to the disk, and to the cloud copy and back.
#include "core/characters.h"
#include "core/currency.h"
#include "menu/menu_data.h"
#include "menu/others_data.h"
#include "record_test.h"

namespace mirewell {
namespace {

template <class Record>
struct EveryRecord : testing::Test {};
using Records = testing::Types<CharacterData, CurrencyExpData, MenuData, OthersData>;
TYPED_TEST_SUITE(EveryRecord, Records);

TYPED_TEST(EveryRecord, KeepsEveryField) { expectEveryFieldSurvives<TypeParam>(); }

}  // namespace
}  // namespace mirewell
