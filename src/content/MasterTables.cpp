/*
 * Owns the managers of all tables. Members, address list and getters are all generated from the
 * two lists in the header, so a table named there gets each of them.
 */
#include "src/content/MasterTables.h"

#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"

namespace tovrik {

#define TABLE_MEMBER(Manager) Manager Manager##_;
struct MasterTables::Managers {
  STARTUP_TABLES(TABLE_MEMBER)
  LATER_TABLES(TABLE_MEMBER)
};

#define TABLE_ADDRESS(Manager) &_managers->Manager##_,
// _managers must be built before _all, which points into it. Startup() relies on the startup
// tables coming first.
MasterTables::MasterTables()
    : _managers(std::make_unique<Managers>()),
      _all{STARTUP_TABLES(TABLE_ADDRESS) LATER_TABLES(TABLE_ADDRESS)} {}
// Stands here because unique_ptr needs the complete Managers to delete it.
MasterTables::~MasterTables() = default;

// A list of two tables becomes +1 +1, which is 2.
#define TABLE_COUNT(Manager) +1
std::span<MAnyTable* const> MasterTables::Startup() const {
  return All().first(STARTUP_TABLES(TABLE_COUNT));
}

#define TABLE_GETTER(Manager)                         \
  template <>                                         \
  const Manager& MasterTables::Get<Manager>() const { \
    return _managers->Manager##_;                     \
  }
STARTUP_TABLES(TABLE_GETTER)
LATER_TABLES(TABLE_GETTER)

}  // namespace tovrik
