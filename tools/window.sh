# Plays the game in a real window, on a display and in a home of its own. Read it with `.` after
# house.sh. The game says where things are (game/start/WindowReport.cpp), and nothing here counts on
# a layout or on the machine's speed. $BUILT names another build than the release.
built=${BUILT:-$house/build/play}
scratch=$(mktemp -d)
trap '{ kill -9 $game; kill $manager $display; wait; } 2>/dev/null; rm -rf "$scratch"' EXIT
export XDG_DATA_HOME=$scratch/data XDG_CONFIG_HOME=$scratch/config XDG_CACHE_HOME=$scratch/cache
export SKARNHOLT_REPORT=$scratch/report SKARNHOLT_SERVER=http://127.0.0.1:1
export SDL_VIDEODRIVER=x11 ALSOFT_DRIVERS=null
unset SKARNHOLT_DATA WAYLAND_DISPLAY

# await WHAT COMMAND...: tries every $beat seconds until the command succeeds, for $patience seconds.
await() {
  local what=$1 last=$((SECONDS + ${patience:-180}))
  shift
  until "$@"; do
    [ -z "$game" ] || runs "$game" || give_up "The game ended before: $what"
    [ $SECONDS -lt $last ] || give_up "Waited in vain: $what"
    sleep "${beat:-0.05}"
  done
}
give_up() { fail "$1"$'\n'"$(cat "$scratch/seen" "$scratch/log" 2>/dev/null)"; }
runs() { kill -0 "$1" 2>/dev/null; }
has_ended() { ! runs "$1"; }

open_display() {  # [SIZE], in place of the last one
  install_packages "$house/.ci/packages.txt"
  [ -z "$display" ] || kill $manager $display
  rm -f "$scratch/display" "$scratch/managed"
  Xvfb -displayfd 3 -screen 0 "${1:-1920x1080}x24" 3>"$scratch/display" 2>/dev/null &
  display=$!
  await "a display" test -s "$scratch/display"
  export DISPLAY=:$(<"$scratch/display")
  openbox --startup "touch $scratch/managed" &>/dev/null &
  manager=$!
  await "a window manager" test -e "$scratch/managed"
}

start_game() {  # [COMMAND]
  "${@:-$built/skarnholt}" &>"$scratch/log" &
  game=$!
  await "a window" find_window
}
# The game's first window may give way to another, so this waits for its first frame.
find_window() { look && window=$(wmctrl -lp | awk -v pid="$game" '$3 == pid { print $1; n++ } END { exit !n }'); }

# By the window's cross.
quit_game() {
  local ending=$game
  game=
  wmctrl -ic "$window"
  await "the game ends" has_ended "$ending"
  wait "$ending" || give_up "The game ended with $?"
}

look() {
  rm -f "$SKARNHOLT_REPORT"
  await "a frame" test -e "$SKARNHOLT_REPORT"
  cp "$SKARNHOLT_REPORT" "$scratch/seen"
}
shows() { look && grep -qE "^$1\$" "$scratch/seen"; }  # shows "scene Generic_Game"
seen() { sed -n "s/^$1 //p" "$scratch/seen"; }         # seen coins

# tap PATTERN: clicks one of the things within reach whose path matches; false when there is none.
tap() {
  local x y path
  look
  read -r _ x y path < <(grep -E "^tap .*($1)" "$scratch/seen" | shuf -n 1) || return 1
  xdotool mousemove --window "$window" "$x" "$y" mousedown 1
  look
  released=$(date +%s%3N)
  xdotool mouseup 1
  look
}
# A spin may win a feature, which leaves only its own few things within reach.
is_held() { [ "$(grep -c '^tap ' "$scratch/seen")" -le 4 ]; }
# The same, and else whatever gets a window or a feature out of the way.
tap_or_clear() {
  tap "$1" || tap '/Close$' || tap 'Popups/|Windows/' || { is_held && tap .; }
  sleep 0.5
}
