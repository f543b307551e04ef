// A thin layer over SQLite. Values are always bound, never part of a statement's text:
//
//   Database::Rows wallet = db.run("SELECT paid FROM wallets WHERE userId = ?", userId);
//   if (wallet.next()) paid = wallet.number(0);
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace mirewell {

class Database {
 public:
  // Opens the file, or makes it. Throws like everything here when SQLite fails.
  explicit Database(const std::string& file);

  // Thrown when the fault lies in the file's bytes, and not in a disk that is full or busy for now.
  struct Damaged : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // The whole database as the bytes of one file, and a database in memory that is made of such bytes.
  std::string image();
  static Database fromImage(const std::string& image);

  bool isWhole();            // as far as SQLite can tell
  bool wasReplaced() const;  // its file is gone, or another one has taken its name
  void shrink();             // gives the disk back what was deleted, if that is the greater part and can be done now

  class Rows {
   public:
    bool next();  // to the first row, then to each further one
    int64_t number(int column) const;
    std::string text(int column) const;  // any bytes

   private:
    friend class Database;
    explicit Rows(sqlite3_stmt* statement);
    std::unique_ptr<sqlite3_stmt, void (*)(sqlite3_stmt*)> statement_;
    bool started_ = false, atRow_ = false;
  };

  // Runs the statement, up to its first row.
  template <class... Values>
  Rows run(const char* statement, const Values&... values) {
    Rows rows = prepare(statement);
    int place = 0;
    (bind(*rows.statement_, ++place, values), ...);
    rows.atRow_ = step(*rows.statement_);
    return rows;
  }
  int changedRows() const;  // by the last statement

  // What happens until `commit` happens as a whole, and not at all when the transaction goes out of scope before.
  class Transaction {
   public:
    explicit Transaction(Database& database) : database_(database) { database_.run("BEGIN IMMEDIATE"); }
    Transaction(const Transaction&) = delete;
    ~Transaction();
    void commit();

   private:
    Database& database_;
    bool open_ = true;
  };

 private:
  Rows prepare(const char* statement);
  static bool step(sqlite3_stmt& statement);
  static void bind(sqlite3_stmt& statement, int place, int64_t value);
  static void bind(sqlite3_stmt& statement, int place, const std::string& value);

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection_;
};

}  // namespace mirewell
