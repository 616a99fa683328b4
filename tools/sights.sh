#!/usr/bin/env bash
# Takes the pictures of the places that the globes show, from the circuits themselves: into content/sights.
# Needs a build; a second picture a circuit is taken, with cars on it.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
scene=content/scenes/Sight.xml
folder=$(mktemp -d)
trap 'rm -rf "$folder" $scene' EXIT
mkdir -p content/sights
for circuit in valdor porto-vela sierra-roja hochjoch lago-chiaro; do
    for way in "" " mirror"; do
        sed "s/scenery=\"valdor\"/scenery=\"$circuit$way\"/; s/name=\"Circuit\"/name=\"Sight\"/" content/scenes/Circuit.xml >$scene
        build/fast/racing Sight --offscreen --size 320x180 --seconds 5 --every 4 --pictures "$folder/$circuit$way" --data "$folder/data" --seed 1
        cp "$(ls "$folder/$circuit$way"/*.png | tail -1)" "content/sights/$circuit$way.png"
    done
done
