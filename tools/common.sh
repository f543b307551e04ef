# What the project's scripts share. Each answers --help with the comment that it opens with.
if [ "${1:-}" = --help ]; then
  sed -n '2,/^set /s/^# \?//p' "$0"
  exit 0
fi

fail() {
  echo "$*" >&2
  exit 1
}

# Standard input is kept for the game, which may have been given its commands there.
as_root() {
  if [ "$(id -u)" = 0 ]; then
    "$@" </dev/null
  elif command -v sudo >/dev/null; then
    sudo "$@" </dev/null
  else
    return 1
  fi
}

# Installs those of the packages that are missing.
need() {
  command -v apt-get >/dev/null || fail "This system has no apt. README.md says how to build with CMake alone."
  local package missing=()
  for package in "$@"; do
    [ "$(dpkg-query -Wf '${db:Status-Status}\n' "$package" 2>/dev/null | sort -u)" = installed ] || missing+=("$package")
  done
  [ ${#missing[@]} -gt 0 ] || return 0
  echo "Installing: ${missing[*]}" >&2
  if ! as_root apt-get update -qq >&2 ||
    ! as_root env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >&2; then
    fail "Could not install: ${missing[*]}. Run this as root or as a user with sudo, or ask for these packages."
  fi
}
