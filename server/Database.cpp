#include "server/Database.h"

#include <sqlite3.h>

#include <cstdio>
#include <cstring>
#include <memory>
#include <stdexcept>

#include "server/Codec.h"
#include "server/Room.h"

namespace server {

namespace {

// Ready for the next run when it ends.
struct Running {
  explicit Running(sqlite3_stmt* statement_) : statement(statement_) {}
  ~Running() {
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
  }
  Running(const Running&) = delete;
  Running& operator=(const Running&) = delete;
  sqlite3_stmt* const statement;
};

int Bind(sqlite3_stmt* statement, int index, const json::value& value) {
  switch (value.kind()) {
    case json::kind::null:
      return sqlite3_bind_null(statement, index);
    case json::kind::bool_:
      return sqlite3_bind_int(statement, index, value.get_bool());
    case json::kind::int64:
    case json::kind::uint64:
      return sqlite3_bind_int64(statement, index, value.to_number<int64_t>());
    case json::kind::double_:
      return sqlite3_bind_double(statement, index, value.get_double());
    case json::kind::string:
      return sqlite3_bind_text64(statement, index, value.get_string().data(), value.get_string().size(),
                                 SQLITE_TRANSIENT, SQLITE_UTF8);
    default: {  // lists and objects are kept as their text
      const std::string text = json::serialize(value);
      return sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
  }
}

// What was bound as a text is kept as one, whatever the column is for: only its declaration tells pictures
// from texts.
bool HoldsBytes(sqlite3_stmt* statement, int index) {
  const char* const declared = sqlite3_column_decltype(statement, index);
  return sqlite3_column_type(statement, index) == SQLITE_BLOB ||
         (declared != nullptr && std::strcmp(declared, "BLOB") == 0);
}

// One damaged byte in a text would make all that it's sent with unreadable.
json::value Column(sqlite3_stmt* statement, int index) {
  switch (sqlite3_column_type(statement, index)) {
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, index);
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, index);
    case SQLITE_NULL:
      return nullptr;
    default: {
      const char* const start = static_cast<const char*>(sqlite3_column_blob(statement, index));
      const std::string_view text(start ? start : "", sqlite3_column_bytes(statement, index));
      return HoldsBytes(statement, index) ? json::string(text) : json::string(MendUtf8(text));
    }
  }
}

// Disks, the user's share of them and the largest files all have their limits.
[[noreturn]] void Fail(sqlite3* file, const std::string& fault) {
  const int code = sqlite3_extended_errcode(file);
  if (code == SQLITE_FULL || code == SQLITE_IOERR_WRITE || code == SQLITE_IOERR_SHMSIZE)
    throw StorageFull("the storage is full: " + fault);
  throw std::runtime_error(fault);
}

}  // namespace

Database::Database(const std::string& path) {
  // What was answered lasts, also after a power cut: the app relies on it, and so does who has paid.
  constexpr const char* SETTINGS =
      "PRAGMA busy_timeout = 5000; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; "
      "PRAGMA foreign_keys = ON";
  if (sqlite3_open(path.c_str(), &_file) == SQLITE_OK &&
      sqlite3_exec(_file, SETTINGS, nullptr, nullptr, nullptr) == SQLITE_OK)
    return;
  const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closing(_file, &sqlite3_close);
  Fail(_file, "can't open " + path + ": " + LastFault());
}

Database::~Database() {
  for (const auto& [sql, statement] : _prepared) sqlite3_finalize(statement);
  sqlite3_close(_file);
}

sqlite3_stmt* Database::Prepare(const char* sql) {
  if (const auto known = _prepared.find(sql); known != _prepared.end()) return known->second;
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v3(_file, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
    Fail(_file, LastFault() + " in: " + sql);
  return _prepared.emplace(sql, statement).first->second;
}

json::array Database::Run(const char* sql, const json::array& values) {
  const auto fail = [&] { Fail(_file, LastFault() + " in: " + sql); };
  sqlite3_stmt* const prepared = Prepare(sql);
  const Running running(prepared);
  if (static_cast<size_t>(sqlite3_bind_parameter_count(prepared)) != values.size())
    throw std::runtime_error(std::string("wrong number of values for: ") + sql);
  for (size_t i = 0; i < values.size(); ++i)
    if (Bind(prepared, static_cast<int>(i) + 1, values[i]) != SQLITE_OK) fail();

  json::array rows;
  int state;
  while ((state = sqlite3_step(prepared)) == SQLITE_ROW) {
    json::object row;
    for (int i = 0; i < sqlite3_column_count(prepared); ++i)
      row[sqlite3_column_name(prepared, i)] = Column(prepared, i);
    rows.push_back(std::move(row));
  }
  if (state != SQLITE_DONE) fail();
  return rows;
}

json::object Database::Find(const char* sql, const json::array& values) {
  json::array rows = Run(sql, values);
  return rows.empty() ? json::object() : std::move(rows[0].get_object());
}

void Database::RunScript(const std::string& sql) {
  if (sqlite3_exec(_file, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail(_file, LastFault());
}

// Whoever reads of a damaged file has to know which it is, and the way out.
std::string Database::LastFault() const {
  const std::string reason = sqlite3_errmsg(_file);
  const int code = sqlite3_errcode(_file);
  if (code != SQLITE_CORRUPT && code != SQLITE_NOTADB) return reason;
  const std::string path = sqlite3_db_filename(_file, "main");
  return path + " is damaged (" + reason +
         "). Put a copy in its place, or move it away with all files whose " +
         "names begin like its own: the server makes a new one then, and the devices keep their works";
}

int64_t Database::LastId() const {
  return sqlite3_last_insert_rowid(_file);
}

int64_t Database::ChangeCount() const {
  return sqlite3_total_changes(_file);
}

Transaction::~Transaction() {
  if (!_is_open) return;
  try {
    _database.Run("ROLLBACK");
  } catch (const std::exception& fault) {  // SQLite has already undone it after some faults
    std::fprintf(stderr, "%s\n", fault.what());
  }
}

void Transaction::Commit() {
  _database.Run("COMMIT");
  _is_open = false;
}

}  // namespace server
