"""Sign boards with raised lettering that glows at night, and neon lights."""
from shapely.geometry import MultiLineString, box as rectangle
from shapely.ops import unary_union

from shapes import Shape, box, turn
from world.meshes import add_face, triangles

CAP_HEIGHT, STROKE, GAP, MARGIN = 6, 1.25, 1.3, 2  # in a sixth of a letter's height between the middles of its strokes
# Strokes as lines of points, two digits each: how far right and how high. A dot has its point twice.
STROKES = {
    'A': ('00 26 40', '12 32'),
    'B': ('00 06 36 45 44 33 03', '33 42 41 30 00'),
    'C': ('45 36 16 05 01 10 30 41',),
    'D': ('00 06 26 44 42 20 00',),
    'E': ('46 06 00 40', '03 33'),
    'F': ('46 06 00', '03 33'),
    'G': ('45 36 16 05 01 10 40 43 23',),
    'H': ('00 06', '40 46', '03 43'),
    'I': ('00 06',),
    'J': ('36 31 20 10 01',),
    'K': ('00 06', '46 13 40'),
    'L': ('06 00 30',),
    'M': ('00 06 22 46 40',),
    'N': ('00 06 40 46',),
    'O': ('03 05 16 36 45 41 30 10 01 03',),
    'P': ('00 06 36 45 44 33 03',),
    'Q': ('03 05 16 36 45 41 30 10 01 03', '22 40'),
    'R': ('00 06 36 45 44 33 03', '23 40'),
    'S': ('45 36 16 05 04 13 33 42 41 30 10 01',),
    'T': ('06 46', '26 20'),
    'U': ('06 01 10 30 41 46',),
    'V': ('06 20 46',),
    'W': ('06 10 24 30 46',),
    'X': ('00 46', '06 40'),
    'Y': ('06 23 46', '23 20'),
    'Z': ('06 46 00 40',),
    '&': ('40 04 05 16 25 24 02 01 10 20 42',),
    ' ': (),
    '.': ('00 00',),
    ',': ('00 12',),
    ':': ('01 01', '04 04'),
    '!': ('00 00', '02 06'),
    '?': ('20 20', '04 05 16 36 45 44 23 22'),
    '-': ('03 33',),
    "'": ('04 06',),
    '0': ('03 05 16 36 45 41 30 10 01 03',),
    '1': ('04 26 20',),
    '2': ('05 16 36 45 44 00 40',),
    '3': ('05 16 36 45 44 33 23', '33 42 41 30 10 01'),
    '4': ('30 36 02 42',),
    '5': ('46 06 03 33 42 41 30 10 01',),
    '6': ('45 36 16 05 01 10 30 41 42 33 03',),
    '7': ('06 46 10',),
    '8': ('13 04 05 16 36 45 44 33 13 02 01 10 30 41 42 33',),
    '9': ('01 10 30 41 45 36 16 05 04 13 43',),
}


def lettering(text):
    """The text's outline, its lower left corner at the origin, and its width."""
    letters, left = [], 0
    for letter in text:
        lines = [[(int(x) + left, int(y)) for x, y in stroke.split()] for stroke in STROKES[letter]]
        if lines:
            letters.append(MultiLineString(lines).buffer(STROKE / 2, cap_style=3, join_style=2, mitre_limit=1.6))
        left += max((x - left for line in lines for x, _ in line), default=1) + STROKE + GAP
    width = left - GAP - STROKE
    ends = rectangle(-STROKE, -STROKE / 2, width + STROKE, CAP_HEIGHT + STROKE / 2)  # of slanted strokes
    return unary_union(letters).intersection(ends), width


def add_letters(board, outline, place, color, material):
    """Lettering before a board; `place` turns its own coordinates into metres to the left and up."""
    for corners in triangles(outline):  # seen from +z, x runs to the left
        add_face(board, [(*place(x, y), 0.16) for x, y in corners], color, material, facing=(0, 0, 1))


def frame(width, height, color, thick=0.09):
    """A neon tube around a board that faces +z, with the middle of its lower edge at the origin."""
    tube = box((width, thick, 0.1), (0, -thick / 2, 0.14), color, material='Neon')
    tube.add(box((width, thick, 0.1), (0, height - thick / 2, 0.14), color, material='Neon'))
    for side in -0.5, 0.5:
        tube.add(box((thick, height, 0.1), (side * width, 0, 0.14), color, material='Neon'))
    return tube


def sign(text, color, most_width, letter_height=1.0, neon=None):
    """Faces +z, with the middle of its lower edge at the origin. In the streets a neon tube of another colour frames it."""
    outline, width = lettering(text)
    unit = min(letter_height / (CAP_HEIGHT + STROKE), most_width / (width + 2 * MARGIN + STROKE))
    size = (width + 2 * MARGIN + STROKE) * unit, (CAP_HEIGHT + 2 * MARGIN) * unit
    board = box((*size, 0.25), color=color)
    letters = ('cream', 'Neon') if neon else ('white', 'LampWhite')
    add_letters(board, outline, lambda x, y: ((width / 2 - x) * unit, (MARGIN + y) * unit), *letters)
    return board.add(frame(*size, neon)) if neon else board


def on_wall(board):
    """So flat that it does not cover who climbs there."""
    return Shape().add(board, scale=(1, 1, 0.5))


def blade(text, color, neon, letter_height=0.9):
    """A tall sign that stands out from a wall behind it, towards +z, and is read from both sides, letter below letter."""
    unit, rows = letter_height / (CAP_HEIGHT + STROKE), CAP_HEIGHT + STROKE + GAP
    size = (4 + 2 * MARGIN) * unit, (rows * len(text) + MARGIN) * unit
    face = box((*size, 0.12), (0, 0, 0.06), color)
    for i, letter in enumerate(reversed(text)):
        outline, width = lettering(letter)
        bottom = MARGIN + i * rows
        add_letters(
            face, outline, lambda x, y: ((width / 2 - x) * unit, (bottom + y) * unit), neon, 'Neon'
        )  # noqa: B023
    face.add(frame(*size, neon))
    both, middle = box((0, 0, 0)), (0, 0, size[0] / 2 + 0.3)
    for height in 0.15, 0.85:
        both.add(box((0.1, 0.1, 0.4), (0, height * size[1], 0.2), 'slate'))
    return both.add(face, middle, turn(y=90)).add(face, middle, turn(y=-90))
