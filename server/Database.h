// A SQLite file. Values go in as bound parameters and rows come out as JSON objects with the columns' names,
// so a query can name a reply's fields itself. Texts come out as valid UTF-8, and only what a column or cast
// calls a BLOB as the bytes that it is.
#pragma once

#include <boost/json.hpp>
#include <map>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

namespace json = boost::json;

class Database {
 public:
  explicit Database(const std::string& path);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Runs one statement, `values` standing for its question marks.
  json::array Run(const char* sql, const json::array& values = {});
  // The first row; an empty object when there is none.
  json::object Find(const char* sql, const json::array& values = {});
  // Runs a text of several statements without values.
  void RunScript(const std::string& sql);
  int64_t LastId() const;
  int64_t ChangeCount() const;  // rows that were changed since it was opened

 private:
  sqlite3_stmt* Prepare(const char* sql);
  std::string LastFault() const;

  sqlite3* _file = nullptr;
  std::map<std::string, sqlite3_stmt*, std::less<>> _prepared;  // what was run once is run again
};

// Undoes what was changed unless it is committed.
class Transaction {
 public:
  explicit Transaction(Database& database) : _database(database) { _database.Run("BEGIN IMMEDIATE"); }
  ~Transaction();
  Transaction(const Transaction&) = delete;
  Transaction& operator=(const Transaction&) = delete;
  void Commit();

 private:
  Database& _database;
  bool _is_open = true;
};

}  // namespace server
