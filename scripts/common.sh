# shellcheck shell=bash
# What ./play, ./test and ./bench share.

set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf -- '-- %s\n' "$*"; }

fail() {
	printf '\n%s: %s\n' "${0##*/}" "$*" >&2
	exit 1
}

# install GROUP...: brings the packages of these groups that the machine lacks. Where a folder is named, it only unpacks
# the package.
install() {
	local group package folder missing=() unpacked=()
	while read -r group package folder; do
		[[ " $* " == *" $group "* ]] || continue
		if [[ $folder ]]; then
			[[ -d $folder ]] || unpacked+=("$package")
			continue
		fi
		[[ $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
	done < <(grep -v '^#' scripts/packages)
	local all=("${missing[@]}" "${unpacked[@]}")
	((${#all[@]})) || return 0

	command -v apt-get >/dev/null || fail "this is made for Debian 12. Install by hand: ${all[*]}"
	local root=()
	if ((EUID != 0)); then
		command -v sudo >/dev/null || fail "some packages are missing. As root, run: apt-get install ${all[*]}"
		root=(sudo)
		say "Some packages are missing; installing them may ask for your password."
	fi
	say "Installing ${all[*]}"
	"${root[@]}" apt-get update -qq || fail "the list of packages cannot be fetched. Is there a network?"
	"${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -yqq --no-install-recommends "${missing[@]}" \
		>build/install.log 2>&1 || {
		tail -n 20 build/install.log >&2
		fail "the packages cannot be installed"
	}
	for package in "${unpacked[@]}"; do
		(cd build && apt-get download "$package" && "${root[@]}" dpkg-deb -x "$package"_*.deb /) >>build/install.log 2>&1 ||
			fail "the files of $package cannot be unpacked"
	done
}

# build PRESET TARGET...
build() {
	local preset=$1 quiet=(--quiet)
	shift
	[[ -t 1 ]] && quiet=()
	if [[ ! -f build/$preset/build.ninja ]]; then
		say "Preparing build/$preset"
		cmake --preset "$preset" >"build/$preset.log" 2>&1 || {
			tail -n 30 "build/$preset.log" >&2
			fail "the build cannot be prepared"
		}
	fi
	say "Building $*"
	# New files make ninja prepare the build again, which it would tell in many lines.
	[[ -t 1 ]] || ninja -C "build/$preset" build.ninja >/dev/null 2>&1 || true
	ninja -C "build/$preset" "${quiet[@]}" ${JOBS:+-j "$JOBS"} "$@" || fail "the build stopped at the error above"
}

mkdir -p build
