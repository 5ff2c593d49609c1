#pragma once
// Another program that holds a save for writing, for as long as this lives.
#include <sqlite3.h>

#include <string>

class SaveLock {
 public:
  explicit SaveLock(const std::string& file) {
    sqlite3_open(file.c_str(), &database_);
    sqlite3_exec(database_, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
  }
  ~SaveLock() { sqlite3_close(database_); }
  SaveLock(const SaveLock&) = delete;

 private:
  sqlite3* database_ = nullptr;
};
