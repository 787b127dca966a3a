"""Measures how well the board reads in a grey picture at 1280 x 720, and fails where it doesn't.

    python3 contrast.py [FOLDER]        FOLDER holds elements/ and layers/; by default this one

Contrast is the ratio of luminances that WCAG defines. A picture's figure is what nine tenths of its outline reach on its worst ground.
"""
import sys
from pathlib import Path

import cv2
import numpy as np
from PIL import Image

HERE = Path(__file__).parent
BOARD = Path(sys.argv[1]) if len(sys.argv) > 1 else HERE
CELL = 66                       # pixels at 1280 x 720
MARGIN = 4                      # of ground around a picture
RIM_AT_LEAST = 3
SANDS_AT_LEAST = 1.5            # between two levels of sand, which differ by their brightness
SANDS = ('SAND_L1', 'SAND_L2', 'SAND_L3')
LAYERS = (*SANDS, 'SPREAD_SAND')
COVERS = ('CIRRUS_', 'ICE_', 'JELLY_', 'WOOD_')
MOVING = ('NORMAL_', 'LINE_', 'BOMB', 'COLOR_ERASE', 'SQUARE_ERASE', 'ENERGYBOMB_')


def load(path):
    """The picture at the size of play, with premultiplied alpha."""
    picture = Image.open(path).convert('RGBA').convert('RGBa')
    small = picture.resize((picture.width * CELL // 256, picture.height * CELL // 256), Image.BOX)
    return np.frombuffer(small.tobytes(), np.uint8).reshape(small.height, small.width, 4) / 255


def luminance(colour):
    return np.where(colour <= .04045, colour / 12.92, ((colour + .055) / 1.055) ** 2.4) @ (.2126, .7152, .0722)


def ratio(a, b):
    return (np.maximum(a, b) + .05) / (np.minimum(a, b) + .05)


def ground_colour(path):
    picture = load(path)
    return np.median(picture[picture[..., 3] > .99][:, :3], axis=0)


def rim_contrast(picture, ground):
    """For each pixel of the outline, the best contrast among it and its neighbours."""
    picture = np.pad(picture, ((MARGIN, MARGIN), (MARGIN, MARGIN), (0, 0)))
    shown = luminance(picture[..., :3] + ground * (1 - picture[..., 3:]))
    best = cv2.dilate(ratio(shown, luminance(ground)), np.ones((3, 3)))
    # Glows and shadows are not the thing itself.
    solid = (picture[..., 3] > .85 * picture[..., 3].max()).astype(np.uint8)
    outline = np.concatenate(cv2.findContours(solid, cv2.RETR_EXTERNAL, cv2.CHAIN_APPROX_NONE)[0])[:, 0]
    return np.percentile(best[outline[:, 1], outline[:, 0]], 10)


def main():
    tiles = {name: ground_colour(HERE.parent / f'ui/kit/{name}.png') for name in ('cell_a', 'cell_b')}
    layers = {name: ground_colour(BOARD / f'elements/{name}.png') for name in LAYERS}
    layers['carpet'] = ground_colour(BOARD / 'layers/JAM_15.png')
    files = [file for file in sorted(BOARD.glob('elements/*.png')) if file.stem != 'AIR']      # a gap has no tile
    figures = []
    for file in files:
        grounds = tiles | layers if file.stem.startswith(MOVING + COVERS) or file.stem == 'BUBBLE' else tiles
        picture = load(file)
        figures.append((*min((rim_contrast(picture, colour), name) for name, colour in grounds.items()), file.stem))
    figures.sort()
    weak = [figure for figure in figures if figure[0] < RIM_AT_LEAST]
    for contrast, ground, name in weak or figures[:5]:
        print(f'{contrast:4.1f} : 1  {name} on {ground}')
    print(f'{len(weak)} of {len(figures)} pictures are below {RIM_AT_LEAST} : 1; the median is {figures[len(figures) // 2][0]:.1f} : 1.')

    steps = [ratio(luminance(layers[a]), luminance(layers[b])) for a, b in zip(SANDS, SANDS[1:])]
    print('From one level of sand to the next:', ', '.join(f'{step:.2f} : 1' for step in steps))
    return 1 if weak or min(steps) < SANDS_AT_LEAST else 0


if __name__ == '__main__':
    sys.exit(main())
