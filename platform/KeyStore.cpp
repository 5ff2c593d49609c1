/*
 * Keeps each secret as a "user" key in the kernel's keyring, through raw system calls. Keep and
 * Recall look a key up by the same full name in the same ring, so a change to Ring or FullName
 * loses what was kept before.
 */
#include "platform/KeyStore.h"

#include <linux/keyctl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "core/Text.h"
#include "platform/Device.h"

// The keys of this user, whichever session he is in.
static long Ring() {
  // A kernel without persistent keyrings answers below zero; the user's ordinary ring serves then.
  long ring = syscall(SYS_keyctl, KEYCTL_GET_PERSISTENT, getuid(), KEY_SPEC_PROCESS_KEYRING);
  return ring < 0 ? KEY_SPEC_USER_KEYRING : ring;
}
static std::string FullName(std::string_view name) {
  // With the folder in the name, two data folders of one user keep separate secrets.
  return Str("skarnholt:", Device::DataFolder(), ":", name);
}
static long Find(long ring, std::string_view name) {
  return syscall(SYS_keyctl, KEYCTL_SEARCH, ring, "user", FullName(name).c_str(), 0);
}

bool KeyStore::Keep(std::string_view name, std::string_view secret) {
  long ring = Ring();
  if (secret.empty()) {
    long key = Find(ring, name);
    // Having nothing to forget counts as success.
    return key < 0 || syscall(SYS_keyctl, KEYCTL_UNLINK, key, ring) == 0;
  }
  // A key that has this name already gets the new secret.
  return syscall(SYS_add_key, "user", FullName(name).c_str(), secret.data(), secret.size(), ring) >=
         0;
}

std::string KeyStore::Recall(std::string_view name) {
  long key = Find(Ring(), name);
  if (key < 0) return "";
  std::string secret(32767, '\0');  // the most that a key holds
  long size = syscall(SYS_keyctl, KEYCTL_READ, key, secret.data(), secret.size());
  secret.resize(size < 0 ? 0 : static_cast<std::size_t>(size));
  return secret;
}
