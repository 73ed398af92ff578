"""Sign boards with raised lettering that glows at night."""
from PIL import ImageFont

from shapes import box
from world.meshes import add_face

FONT = ImageFont.load_default()
CAP_HEIGHT, BASELINE = 6, 9  # pixels


def rectangles(text):
    """The text's pixels as few rectangles of left, right, top and bottom, and its width."""
    mask = FONT.getmask(text)
    width, height = mask.size
    growing, done = {}, []
    for y in range(height + 1):
        row = [y < height and bool(mask.getpixel((x, y))) for x in range(width)] + [False]
        edges = [x for x in range(width + 1) if row[x] != (x > 0 and row[x - 1])]
        runs = set(zip(edges[::2], edges[1::2]))
        done += [(*run, growing.pop(run), y) for run in sorted(set(growing) - runs)]
        growing |= {run: y for run in runs - set(growing)}
    return done, width


def sign(text, color, most_width, letter_height=1.0):
    """Faces +z, with the middle of its lower edge at the origin."""
    pieces, width = rectangles(text)
    pixel = min(letter_height / CAP_HEIGHT, most_width / (width + 5))
    board = box(((width + 5) * pixel, (CAP_HEIGHT + 4) * pixel, 0.25), color=color)
    for left, right, top, bottom in pieces:
        xs = [(width / 2 - x) * pixel for x in (left, right, right, left)]  # seen from +z, x runs to the left
        ys = [(BASELINE + 2 - y) * pixel for y in (top, top, bottom, bottom)]
        add_face(board, [(x, y, 0.16) for x, y in zip(xs, ys)], 'white', 'LampWhite', facing=(0, 0, 1))
    return board
