# What ./play, ./test, ./bench and tools/fuzz share. Source it; it sets $root to the project's root.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# install_packages [MORE...]: installs what is missing of tools/packages.txt and the packages named.
install_packages() {
  local wanted missing as_root=()
  wanted=$( (grep -v '^#' "$root/tools/packages.txt"; echo "$@") | xargs -n 1 | sort -u)
  missing=$(comm -23 <(echo "$wanted") \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0
  echo "Installing" $missing
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing
}

# configure FLAVOUR [CMAKE OPTIONS...]: prepares build/FLAVOUR, or brings it up to date.
configure() {
  local flavour=$1
  shift
  if [ -f "$root/build/$flavour/build.ninja" ]; then
    ninja -C "$root/build/$flavour" build.ninja &>/dev/null || cmake "$root/build/$flavour"
  else
    cmake -S "$root" -B "$root/build/$flavour" -G Ninja -DFLAVOUR="$flavour" --log-level=WARNING "$@"
  fi
}

# build FLAVOUR [TARGETS...]
build() {
  ninja -C "$root/build/$1" "${@:2}"
}
