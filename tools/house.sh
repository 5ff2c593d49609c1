# What the commands of the house share. Read it with `.`; $house is the project's folder.
house=$(cd "${BASH_SOURCE[0]%/*}/.." && pwd)

# Scripts sort and count as in C: in Turkish, [a-z] has no "i", and in German, 1.5 is no number. All
# else stays in the player's language: letters, what apt and ssh say, and the game.
[ -z "$LC_ALL" ] || export LANG=$LC_ALL LC_CTYPE=$LC_ALL LC_MESSAGES=$LC_ALL LC_ALL=
export LC_COLLATE=C LC_NUMERIC=C

trap 'trap - INT; kill -INT $BASHPID' INT  # Ctrl+C ends the script, not only what it waits for

fail() {
  echo "$*" >&2
  exit 1
}

# Runs a command quietly; shows what it said when it fails.
quietly() {
  local said
  said=$("$@" 2>&1) || fail "$said"
}

# Installs what a list of packages names and this machine lacks; false if some can't be had.
install_packages() {
  command -v dpkg-query >/dev/null || return 0  # not Debian: CMake names what is missing
  local missing known said source as_root= PATH=$PATH:/usr/sbin:/sbin
  missing=$(dpkg-query -W -f '${db:Status-Abbrev}${Package} ${Provides}\n' | sed -n 's/^.i *//p' |
    tr -s ' ,' '\n' | sort | comm -13 - <(grep -v '^#' "$1" | sort -u) | xargs)
  [ -n "$missing" ] || return 0
  known=$(obtainable $missing)
  [ -n "$known" ] || return
  if [ "$(id -u)" != 0 ]; then
    as_root=sudo
    # Debian's installer lets nobody use sudo if root got a password.
    command -v sudo >/dev/null &&
      sudo -p "[sudo] password for %p, to install missing packages: " true ||
      fail "Please install as root: apt-get install --no-install-recommends $known"
  fi
  echo "Installing missing packages: $known"
  apt_get update  # fails for one dead source, such as a DVD, though the others may have it all
  source=$said
  known=$(obtainable $missing)
  apt_get install --no-install-recommends $known || fail "$source"$'\n'"$said"
  [ "$known" = "$missing" ]
}

# Those of some packages that apt-get knows: a later Debian may lack a few, such as a typeface.
# Before its first update, when it knows none, all of them.
obtainable() {
  local refused=
  [ -z "$(apt-get indextargets)" ] ||
    refused=$(LC_ALL=C apt-get -s install "$@" 2>&1 >/dev/null | tr -c 'a-z0-9+.-' '\n')
  xargs -n 1 <<<"$*" | grep -vxF -- "$refused" | xargs
}

# Leaves in $said what apt-get said; meanwhile a terminal shows the line that it is at. Debian
# installs by itself, too, on a new computer at once: waits up to five minutes for its locks.
# With </dev/null, apt-get doesn't wait for a DVD that is still a source, but loads what it holds.
apt_get() {
  local last=$((SECONDS + 300))
  until said=$(set -o pipefail
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get -qy "$@" 2>&1 </dev/null | show_last); do
    [[ $said =~ /(lists|archives|dpkg)/lock && $SECONDS -lt $last ]] || return 1
    sleep 2
  done
}

show_last() {
  local line
  trap '' INT  # apt-get may have more to say
  while read -r line; do
    echo "$line"
    [ ! -t 2 ] || printf '\r\e[K%s' "${line::76}" >&2
  done
  [ ! -t 2 ] || printf '\r\e[K' >&2
}

# Whether these programs were built after the last change to the project and to this system's
# packages. To ask the tools that build them takes longer than the game takes to start.
is_built() {  # FOLDER PROGRAM...
  local folder=$1 program changed=() system=/var/lib/dpkg/status
  shift
  [ -w "$folder" ] || system=  # whoever can't build here plays what another account has built
  for program; do
    [ -x "$folder/$program" ] && [ -e "$folder/$program.built" ] || return 1
    changed+=(-o -cnewer "$folder/$program.built")
  done
  [ $# -gt 0 ] && [ -z "$(find "$house" $system \
    \( -path "$house/build" -o -path "$house/assets" -o -path "$house/.git" \) -prune -o \
    \( "${changed[@]:1}" \) -print -quit 2>/dev/null)" ]
}

# build play [TARGET]: a release in build/play. build test: with sanitizers in build/test.
build() {
  local kind=$1 sanitize=OFF program cache jobs turn
  shift
  is_built "$house/build/$kind" "$@" && return
  [ "$kind" = test ] && sanitize=ON
  [[ $house != *[][\\\;\"#\|\<\>]* ]] ||
    fail "CMake can't build where a folder's name holds one of [ ] \\ ; \" # | < >: $house"
  mkdir -p "$house/build/$kind" 2>/dev/null
  # One at a time: a second start, or ./sample beside ./play, waits for what the first one builds.
  # Where a disk knows no locks, all go on at once.
  { exec {turn}>"$house/build/$kind/turn"; } 2>/dev/null
  flock -n $turn 2>/dev/null
  if [ $? = 1 ]; then
    echo "Waiting for another build in this folder"
    flock $turn
  fi
  if [ -n "$(find "$house/build/$kind" ! -writable -print -quit 2>&1)" ]; then
    [ -O "$house" ] || fail "The game has to be built first, and you can't do that in $house." \
      "Ask $(stat -c %U "$house") to start it there once, or copy it to a folder of your own."
    fail "$house/build can't be written. If root built it, delete it as root: rm -r '$house/build'"
  fi
  install_packages "$house/packages.txt"  # CMake names what it can't do without
  # CMake refuses a folder that was moved or copied, unless it begins anew there.
  cache=$house/build/$kind/CMakeCache.txt
  [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache" 2>/dev/null)" -ef "$house" ] ||
    rm -f "$cache"
  quietly cmake -S "$house" -B "$house/build/$kind" -G Ninja -DSANITIZE=$sanitize
  cd "$house/build/$kind" || exit 1
  touch begun  # by the disk's clock: what changes from here on may be left out
  # Without a home that can be written there is no compiler's cache, as this empty file shows.
  ccache ${CXX:-c++} -x c++ -c begun -o begun.o &>/dev/null || local -x CCACHE_DISABLE=1
  # As many as Ninja would start by itself, if they fit: a compiler takes up to half a gigabyte.
  jobs=$(awk -v most=$(($(nproc) + 2)) '/^MemAvailable/ {
    fit = int($2 / 500000)
    print (fit < 1 ? 1 : fit < most ? fit : most)
  }' /proc/meminfo)
  jobs=${CMAKE_BUILD_PARALLEL_LEVEL:-$jobs}
  if [ -t 1 ]; then
    ninja -j$jobs "$@"  # keeps its progress on one line
  else
    (set -o pipefail; ninja -j$jobs --quiet "$@" | sed '/^ninja: no work to do/d')
  fi || exit 1
  for program; do touch -r begun "$program.built"; done
  exec {turn}>&-
  cd "$OLDPWD" || exit 1
}
