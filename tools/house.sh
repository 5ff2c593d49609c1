# What the commands of the house share. Read it with `.`; $house is the project's folder.
house=$(cd "${BASH_SOURCE[0]%/*}/.." && pwd)

# Scripts sort and count as in C: in Turkish, [a-z] has no "i", and in German, 1.5 is no number. All
# else stays in the player's language: letters, what apt and ssh say, and the game.
[ -z "$LC_ALL" ] || export LANG=$LC_ALL LC_CTYPE=$LC_ALL LC_MESSAGES=$LC_ALL LC_ALL=
export LC_COLLATE=C LC_NUMERIC=C

fail() {
  echo "$*" >&2
  exit 1
}

# Runs a command quietly; shows what it said when it fails.
quietly() {
  local said
  said=$("$@" 2>&1) || fail "$said"
}

# Installs what a list of packages names and this machine lacks.
install_packages() {
  command -v dpkg-query >/dev/null || return 0  # not Debian: CMake names what is missing
  local wanted missing as_root=
  wanted=$(grep -v '^#' "$1")
  missing=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null |
    sed -n 's/^.i *//p' | sort | comm -13 - <(sort -u <<<"$wanted") | xargs)
  [ -n "$missing" ] || return 0
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "Please install as root: apt-get install $missing"
    as_root=sudo
  fi
  echo "Installing missing packages: $missing"
  local PATH=$PATH:/usr/sbin:/sbin
  apt_get update
  apt_get install --no-install-recommends $missing
}

# Debian installs by itself, too, on a new computer at once: waits up to five minutes for its locks.
apt_get() {
  local said last=$((SECONDS + 300))
  until said=$($as_root env DEBIAN_FRONTEND=noninteractive apt-get -qy "$@" 2>&1); do
    [[ $said =~ /(lists|archives|dpkg)/lock && $SECONDS -lt $last ]] || fail "$said"
    sleep 2
  done
}

# Whether these programs were built after the last change to the project and to this system's
# packages. To ask the tools that build them takes longer than the game takes to start.
is_built() {  # FOLDER PROGRAM...
  local folder=$1 program changed=()
  shift
  for program; do
    [ -x "$folder/$program" ] && [ -e "$folder/$program.built" ] || return 1
    changed+=(-o -cnewer "$folder/$program.built")
  done
  [ $# -gt 0 ] && [ -z "$(find "$house" /var/lib/dpkg/status \
    \( -path "$house/build" -o -path "$house/assets" -o -path "$house/.git" \) -prune -o \
    \( "${changed[@]:1}" \) -print -quit 2>/dev/null)" ]
}

# build play [TARGET]: a release in build/play. build test: with sanitizers in build/test.
build() {
  local kind=$1 sanitize=OFF program cache
  shift
  is_built "$house/build/$kind" "$@" && return
  [ "$kind" = test ] && sanitize=ON
  install_packages "$house/packages.txt"
  # CMake refuses a folder that was moved or copied, unless it begins anew there.
  cache=$house/build/$kind/CMakeCache.txt
  [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache" 2>/dev/null)" -ef "$house" ] ||
    rm -f "$cache"
  quietly cmake -S "$house" -B "$house/build/$kind" -G Ninja -DSANITIZE=$sanitize
  cd "$house/build/$kind" || exit 1
  touch begun  # by the disk's clock: what changes from here on may be left out
  if [ -t 1 ]; then
    ninja "$@"  # keeps its progress on one line
  else
    (set -o pipefail; ninja --quiet "$@" | sed '/^ninja: no work to do/d')
  fi || exit 1
  for program; do touch -r begun "$program.built"; done
  cd "$OLDPWD" || exit 1
}
