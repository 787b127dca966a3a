"""Draws calendar/: the kitchen wall, the calendar that hangs on it, its days and its stamp. All numbers are units of the screen."""
import json
import math
import subprocess
import sys
import tempfile
from pathlib import Path

import numpy as np
from PIL import Image, ImageColor, ImageDraw, ImageFilter

HERE = Path(__file__).parent
FINE = 4  # pixels for each unit while drawing
CREAM, SHADE, INK = '#fffaf0', '#5a2c1e', '#e2495f'
dice = np.random.default_rng(7)


def box(left, top, right, bottom, radius=0):
    return lambda pen: pen.rounded_rectangle([v * FINE for v in (left, top, right, bottom)], radius * FINE, fill=255)


def disc(x, y, radius):
    return lambda pen: pen.ellipse([v * FINE for v in (x - radius, y - radius, x + radius, y + radius)], fill=255)


def polygon(*points):
    return lambda pen: pen.polygon([(x * FINE, y * FINE) for x, y in points], fill=255)


def line(width, *points):
    def draw(pen):
        pen.line([(x * FINE, y * FINE) for x, y in points], fill=255, width=round(width * FINE), joint='curve')
        for x, y in (points[0], points[-1]):
            disc(x, y, width / 2)(pen)
    return draw


def heart(x, y, radius):
    turn = np.linspace(0, math.tau, 120)
    down = -(13 * np.cos(turn) - 5 * np.cos(2 * turn) - 2 * np.cos(3 * turn) - np.cos(4 * turn))
    return polygon(*zip(x + radius * np.sin(turn) ** 3, y + radius * down / 16))


class Picture:
    def __init__(self, width, height):
        self.size = (width, height)
        self.image = Image.new('RGBA', (width * FINE, height * FINE))

    def mask(self, shapes):
        mask = Image.new('L', self.image.size)
        for shape in shapes if isinstance(shapes, list) else [shapes]:
            shape(ImageDraw.Draw(mask))
        return mask

    def fill(self, shapes, top, bottom=None, alpha=1.0, blur=0, inside=None, without=None):
        """Paints shapes, from one colour at their top to another at their bottom."""
        mask = self.mask(shapes)
        if without:
            mask.paste(0, mask=self.mask(without))
        if blur:
            mask = mask.filter(ImageFilter.GaussianBlur(blur * FINE))
        if inside:
            mask = Image.composite(mask, Image.new('L', mask.size), self.mask(inside))
        area = mask.getbbox()
        mask = mask.crop(area)
        column = np.linspace(ImageColor.getrgb(top), ImageColor.getrgb(bottom or top), mask.height)
        paint = Image.fromarray(column[:, None].astype('uint8')).resize(mask.size)
        paint.putalpha(mask.point(lambda value: value * alpha))
        self.image.alpha_composite(paint, area[:2])

    def plate(self, left, top, right, bottom, radius, edge, *colours, rim=2):
        self.fill(box(left, top, right, bottom, radius), edge)
        self.fill(box(left + rim, top + rim, right - rim, bottom - rim, radius - rim), *colours)

    def save(self, name, scale):
        file = HERE / 'calendar' / f'{name}.webp'
        file.parent.mkdir(parents=True, exist_ok=True)
        self.image.resize([round(side * scale) for side in self.size], Image.LANCZOS).save(file, quality=92)


def wall():
    picture, frame, tile = Picture(1360, 956), box(0, 0, 1360, 956, 34), 85
    picture.fill(frame, '#f3fbf4', '#dcefe6')
    places = [(column * tile, row * tile - 32, (column + row) % 2) for column in range(16) for row in range(12)]
    for kind, colours in enumerate([('#b5e6dc', '#86cdc2'), ('#c6ede3', '#98d6ca')]):
        picture.fill([box(x + 2, y + 2, x + tile - 2, y + tile - 2, 9) for x, y, k in places if k == kind], *colours, inside=frame)
    picture.fill([line(3, (x + 12, y + 9), (x + 40, y + 9)) for x, y, _ in places], '#ffffff', alpha=0.45, inside=frame)
    picture.fill(box(990, 884, 1340, 918, 8), SHADE, alpha=0.3, blur=7, inside=frame)
    for x in (1030, 1278):
        picture.plate(x, 880, x + 22, 934, 10, '#a2612f', '#cc8240', '#e3a05a')
    picture.plate(986, 866, 1342, 894, 10, '#a2612f', '#ffd489', '#dd9548')
    picture.fill(box(0, 0, 1360, 956), SHADE, alpha=0.45, blur=6, inside=frame, without=box(2, 6, 1358, 955, 34))
    picture.save('wall', 1.5)


def sheet():
    picture, left, top, right, bottom = Picture(980, 970), 30, 66, 950, 934
    picture.fill(box(left + 2, top + 14, right + 2, bottom + 20, 18), SHADE, alpha=0.4, blur=8)
    picture.fill(line(4, (330, top + 4), (490, 20), (650, top + 4)), '#a2612f')
    picture.fill(disc(490, 22, 12), '#b9691c')
    picture.fill(disc(490, 21, 10), '#fff3b0', '#f2a532')
    for below in (12, 6, 0):  # the months to come show at the lower edge
        picture.plate(left + below / 2, top, right - below / 2, bottom + below, 18, '#d5a671', '#fffdf7', '#fff3df', rim=1.5)

    head = [box(left, top, right, top + 60, 18), box(left, top + 30, right, top + 122)]
    scallops = [disc(x, top + 120, 11.5) for x in np.arange(left + 11.5, right, 23)]
    picture.fill(head + scallops, '#f98571', '#e4566a')
    for stripes in ([box(x, top, x + 23, top + 140) for x in range(left, right, 46)],
                    [box(left, y, right, y + 23) for y in range(top + 8, top + 120, 46)]):
        picture.fill(stripes, '#ffffff', alpha=0.11, inside=head + scallops)
    picture.fill([heart(x, top + 74, 19) for x in (190, 790)], CREAM)

    for x in np.linspace(left + 50, right - 50, 18):
        picture.fill(disc(x, top + 20, 8), '#8f2c48')
        picture.plate(x - 5.5, top - 14, x + 5.5, top + 23, 5.5, '#b9691c', '#fffbd0', '#f2a532', rim=1.5)
    picture.save('sheet', 1.5)


def bunting():
    picture, colours = Picture(880, 108), ['#ffcf6b', '#8fcfc4', '#f7a39b', '#a5bfe8', '#b9aee0']

    def cord(x):
        return x, 14 + 26 * math.sin((x - 10) % 430 / 430 * math.pi)

    for index in range(14):
        x = 20 + index // 7 * 430 + index % 7 * 59
        (ax, ay), (bx, by) = cord(x), cord(x + 54)
        tip = ((ax + bx) / 2 - (by - ay), (ay + by) / 2 + 56)
        picture.fill(polygon((ax, ay), (bx, by), (tip[0] + 2, tip[1] + 6)), SHADE, alpha=0.2, blur=2)
        picture.fill(polygon((ax, ay), (bx, by), tip), colours[index % 5])
        picture.fill(heart((ax + bx + tip[0]) / 3, (ay + by + tip[1]) / 3, 7), CREAM)
    picture.fill(line(3, *map(cord, range(10, 871, 5))), '#b67a48')
    picture.fill([disc(x, 14, 6) for x in (10, 440, 870)], '#f98571', '#e4566a')
    picture.save('bunting', 1.5)


def note():
    picture = Picture(380, 660)
    picture.fill(box(22, 42, 362, 640, 14), SHADE, alpha=0.38, blur=7)
    picture.plate(20, 30, 360, 630, 14, '#dcb064', '#fffbe2', '#ffefb9', rim=1.5)
    tape = polygon((122, 16), (256, 8), (259, 50), (125, 58))
    picture.fill(tape, '#f7a39b', alpha=0.92)
    picture.fill([line(7, (x, 0), (x - 24, 66)) for x in range(130, 290, 22)], CREAM, alpha=0.5, inside=tape)
    picture.save('note', 1.5)


def days():
    for name, colours in {'day': ('#ecd0a6', '#ffffff', '#fff8ea'), 'day_passed': ('#efdcbd', '#f9ead0', '#fbf0dc'),
                          'day_other': ('#f5e8d2', '#fff9ed'), 'day_today': ('#de8a26', '#fffbd0', '#ffdc6e')}.items():
        picture = Picture(120, 102)
        picture.plate(0, 0, 120, 102, 16, *colours)
        picture.save(f'days/{name}', 2)

    picture = Picture(148, 130)
    hole = box(15, 15, 133, 115, 15)
    picture.fill(box(8, 8, 140, 122, 22), '#9be25a', blur=3, without=hole)
    picture.fill(box(9, 9, 139, 121, 21), '#7ed957', '#22a374', without=hole)
    picture.save('days/ring', 2)

    picture = Picture(44, 28)
    picture.plate(0, 0, 44, 28, 14, '#ffffff', '#96603c', '#6b3f2e')
    picture.save('days/count', 2)


def stamp():
    """A little house with a heart, in ink that hasn't taken everywhere."""
    picture = Picture(220, 220)
    edge = [disc(110, 110, 98)] + [disc(110 + 96 * math.cos(a), 110 + 96 * math.sin(a), 11) for a in np.arange(24) * math.tau / 24]
    picture.fill(edge, INK, without=disc(110, 110, 89))
    picture.fill(disc(110, 110, 82), INK, without=disc(110, 110, 78))
    house = [box(68, 96, 152, 160, 9), polygon((64, 104), (110, 60), (156, 104)), line(14, (56, 106), (110, 56), (164, 106)),
             box(134, 58, 149, 90, 3)]
    picture.fill(house, INK, without=heart(110, 118, 25))
    grain = Image.fromarray((dice.random((70, 70)) * 255).astype('uint8')).resize(picture.image.size, Image.BICUBIC)
    strength = np.clip(np.asarray(grain) / 90 + 0.45, 0, 0.94)
    picture.image.putalpha(Image.fromarray((np.asarray(picture.image.getchannel('A')) * strength).astype('uint8')))
    picture.save('days/stamp', 0.8)

    paper = Picture(220, 220)  # a sticker, so that it reads on any present
    paper.fill(disc(110, 110, 98), CREAM, alpha=0.92)
    paper.image.alpha_composite(picture.image)
    paper.save('stamp_large', 1.5)


def presents():
    """Furniture that is given away, where it will stand."""
    for name, room, group, option, middle in (('seventh_day', 'living_room', 'armchair', 'playful', 218), ('teacups', 'kitchen', 'lamp', 'teacups', 90),
                                              ('toadstool', 'bedroom', 'seat', 'toadstool', 150)):  # the picture's middle, above the piece's lower end
        folder = HERE.parent / 'rendered' / room
        layers = json.loads((folder / 'layout.json').read_text())['layers']
        piece = next(it for it in layers if (it['group'], it['option'], it.get('part')) == (group, option, 'piece'))
        with tempfile.TemporaryDirectory() as scratch:
            subprocess.run([sys.executable, HERE.parent / 'compose.py', folder, f'{scratch}/room.png', 'playful', f'{group}={option}'], check=True)
            whole = Image.open(f'{scratch}/room.png').convert('RGBA')
        x, y = piece['x'] + piece['width'] // 2, min(piece['y'] + piece['height'] - middle, whole.height - 306)
        picture = Picture(420, 408)
        picture.fill(box(0, 0, 420, 408, 22), CREAM)
        view = whole.crop((x - 315, y - 306, x + 315, y + 306)).resize(picture.image.size, Image.LANCZOS)
        picture.image.paste(view, mask=picture.mask(box(6, 6, 414, 402, 17)))
        picture.save(name, 1.5)


for draw in (wall, sheet, bunting, note, days, stamp, presents):
    if draw.__name__ in sys.argv or len(sys.argv) == 1:
        draw()
