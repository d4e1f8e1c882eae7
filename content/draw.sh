#!/bin/sh
# Draws the pictures of the content packages, each also at the smaller sizes that the program shows:
#   draw.sh image DRAWING TEXTURES PICTURE           PICTURE, PICTURE@canvas and PICTURE@preview
#   draw.sh frame DRAWING TEXTURES FOLDER X,Y,W,H W,H
#                                                    the frame and, if the drawing has one, the mask of its window
set -e
kind=$1 source=$2 textures=$3 target=$4
export MAGICK_THREAD_LIMIT=1 # the build runs a drawing on each core

# A drawing reaches only what lies beside it.
drawing=$textures/$(echo "$target" | tr / _).svg
mkdir -p "$(dirname "$target")"
cp "$source" "$drawing"
trap 'code=$?; rm -f "$drawing" "$drawing.css"; [ $code = 0 ] || echo "error in $source" >&2' EXIT
fail() {
  echo "$1" >&2
  exit 1
}

if [ "$kind" = image ]; then
  format=${target##*.}
  rsvg-convert "$drawing" | convert png:- -quality 90 -write "$format:$target" \
    -resize '1260x1260>' -write "$format:$target@canvas" -resize '200x200>' "$format:$target@preview"
  exit
fi

mkdir -p "$target"
width=${6%,*} height=${6#*,}
grep -q "<svg[^>]* width=\"$width\" height=\"$height\"" "$drawing" || fail "the drawing isn't as large as outerRect: $6"
grep -q 'id="frame"' "$drawing" || fail 'there is no group "frame"'
rsvg-convert -w "$width" -h "$height" "$drawing" -o "$target/frame"
# WebP gives clear pixels the colour of their neighbours: scaled, a light frame would get a dark rim.
rsvg-convert -w $((width / 6)) -h $((height / 6)) "$drawing" | convert png:- -quality 92 "webp:$target/frame-1"
rsvg-convert -w $((width / 15)) -h $((height / 15)) "$drawing" | convert png:- -quality 92 "webp:$target/frame-2"

if grep -q 'id="mask"' "$drawing"; then
  grep 'id="mask"' "$drawing" | grep -q 'display="none"' || fail 'the group "mask" needs display="none"'
  IFS=, read -r x y width height <<END
$5
END
  echo '#frame { display: none } #mask { display: inline }' >"$drawing.css"
  mask() { # name, divisor and zoom; black shows the photo, so the paper is white
    rsvg-convert -s "$drawing.css" -b white -z "$3" --left=-$((x / $2)) --top=-$((y / $2)) \
      --page-width=$((width / $2)) --page-height=$((height / $2)) "$drawing" -o "$target/$1"
  }
  mask mask 1 1
  mask mask-1 6 .16666667
  mask mask-2 15 .06666667
fi
