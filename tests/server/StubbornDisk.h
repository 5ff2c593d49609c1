#pragma once
// While this lives, the disk refuses some of what SQLite asks of it:
//
//   StubbornDisk disk;
//   disk.Refuse(StubbornDisk::kWrite, 3, 2);   after three more writes the next two
#include <sqlite3.h>

#include <map>

class StubbornDisk {
 public:
  enum Call { kOpen, kRead, kWrite, kSync, kCalls };

  StubbornDisk() {
    real_ = sqlite3_vfs_find(nullptr);
    own_ = *real_;
    own_.zName = "stubborn";
    own_.xOpen = Open;
    sqlite3_vfs_register(&own_, 1);
  }
  ~StubbornDisk() {
    Refuse(kOpen, 0, 0);
    sqlite3_vfs_unregister(&own_);
    sqlite3_vfs_register(real_, 1);
  }
  StubbornDisk(const StubbornDisk&) = delete;

  void Refuse(Call call, int after, int count) {
    refused_ = call;
    before_ = after;
    left_ = count;
  }
  bool HasRefused() const { return left_ == 0; }  // all that it was to

 private:
  struct Methods : sqlite3_io_methods {
    const sqlite3_io_methods* real;
  };

  static bool Refuses(Call call) {
    if (call != refused_ || left_ == 0 || before_-- > 0) return false;
    --left_;
    return true;
  }
  static const sqlite3_io_methods& Real(sqlite3_file* file) {
    return *static_cast<const Methods*>(file->pMethods)->real;
  }
  static int Open(sqlite3_vfs*, const char* name, sqlite3_file* file, int flags, int* became) {
    file->pMethods = nullptr;
    if (Refuses(kOpen)) return SQLITE_CANTOPEN;
    const int code = real_->xOpen(real_, name, file, flags, became);
    if (!file->pMethods) return code;
    Methods& methods = methods_[file->pMethods];
    static_cast<sqlite3_io_methods&>(methods) = *file->pMethods;
    methods.real = file->pMethods;
    methods.xRead = [](sqlite3_file* from, void* bytes, int count, sqlite3_int64 at) {
      return Refuses(kRead) ? SQLITE_IOERR_READ : Real(from).xRead(from, bytes, count, at);
    };
    methods.xWrite = [](sqlite3_file* to, const void* bytes, int count, sqlite3_int64 at) {
      return Refuses(kWrite) ? SQLITE_FULL : Real(to).xWrite(to, bytes, count, at);
    };
    methods.xSync = [](sqlite3_file* written, int how) {
      return Refuses(kSync) ? SQLITE_IOERR_FSYNC : Real(written).xSync(written, how);
    };
    file->pMethods = &methods;
    return code;
  }

  static inline sqlite3_vfs *real_, own_;
  static inline std::map<const sqlite3_io_methods*, Methods> methods_;
  static inline Call refused_;
  static inline int before_, left_;
};
