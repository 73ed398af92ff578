"""Sign boards with raised lettering that glows at night."""
from shapes import box
from world.meshes import add_face

CAP_HEIGHT, ADVANCE = 7, 6  # pixels
# Each row of five pixels as two hexadecimal digits, from the top
GLYPHS = {
    'A': '0E11111F111111',
    'B': '1E11111E11111E',
    'C': '0E11101010110E',
    'D': '1E11111111111E',
    'E': '1F10101E10101F',
    'F': '1F10101E101010',
    'G': '0E11101711110F',
    'H': '1111111F111111',
    'I': '0E04040404040E',
    'J': '0702020202120C',
    'K': '11121418141211',
    'L': '1010101010101F',
    'M': '111B1515111111',
    'N': '11191915131311',
    'O': '0E11111111110E',
    'P': '1E11111E101010',
    'Q': '0E11111115120D',
    'R': '1E11111E141211',
    'S': '0F10100E01011E',
    'T': '1F040404040404',
    'U': '1111111111110E',
    'V': '11111111110A04',
    'W': '11111115151B11',
    'X': '11110A040A1111',
    'Y': '11110A04040404',
    'Z': '1F01020408101F',
    '&': '0C12140815120D',
    ' ': '00000000000000',
}


def rectangles(text):
    """The text's pixels as few rectangles of left, right, top and bottom, and its width."""
    glyphs, width = [bytes.fromhex(GLYPHS[letter]) + bytes(1) for letter in text], len(text) * ADVANCE - 1
    growing, done = {}, []
    for y in range(CAP_HEIGHT + 1):
        row = [bool(glyph[y] << x & 0x10) for glyph in glyphs for x in range(ADVANCE)]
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
        ys = [(CAP_HEIGHT + 2 - y) * pixel for y in (top, top, bottom, bottom)]
        add_face(board, [(x, y, 0.16) for x, y in zip(xs, ys)], 'white', 'LampWhite', facing=(0, 0, 1))
    return board
