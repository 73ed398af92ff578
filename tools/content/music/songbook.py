"""The songs, written down as `arranging` reads them. A name is also what the player reads in the list of songs."""

from arranging import Part, Song

BACKBEAT = '....X.......X...'
EIGHTHS, SIXTEENTHS = 'x.o.x.o.x.o.x.o.', 'xoxoxoxoxoxoxoxo'
OFFBEAT = '..x...x...x...x.'
FOUR = 'X...X...X...X...'

STREET = {
    'Sunday Drive': Song(
        tempo=102, root=62, scale='major', thirds=4, swing=0.18,
        chords={'verse': '1 6 2 5', 'hook': '4 5 3 6 2 5 1 1', 'bridge': '6 3 4 1 6 3 4 5'},
        tunes={
            'verse': '5 - 5 6 5 3 - . | 6 - 5 3 1 - . . | 2 - 2 3 4 - 6 4 | 5 - 4 2 - . . . |'
                     "5 - 5 6 5 3 - . | 6 - 1' 6 5 - 3 . | 4 - 3 2 4 - 6 - | 5 - 2 - 7, - . .",
            'hook': "1' - - 6 - 5 6 - | 7 - - 5 - 2' 7 - | 5 - - 3 - 5 7 - | 6 - - - . 5 6 1' |"
                    "2' - 1' 6 - 4 6 - | 7 - 6 5 - 2 5 - | 3' - 2' 1' - 5 3 5 | 1' - - - . . . .",
            'bridge': "3' - 3' - 2' 1' - . | 7 - 7 - 5 3 - . | 6 - 6 1' - 6 4 . | 5 - - 3 - . . . |"
                      "3' - 3' - 2' 1' - . | 2' - 7 - 5 7 - . | 1' - 6 4 - 6 1' . | 2' - - 7 - - . .",
        },
        drums={'kick': ('X.....x.X.......', 'X..x..x.X.x...x.'), 'snare': (BACKBEAT, '....X..o.o..X...'),
               'hat': (EIGHTHS, SIXTEENTHS), 'tambourine': ('', '..x...x...x...x.')},
        bass=Part('finger bass', 'R--r..5-R-..8.a.', 'R-.r8.5-R.r.8-a.', 0.95),
        comping=Part('electric piano', '..x---..x--.x-..', 'x-.x--.x..x-.x-.', 0.8, -0.25),
        pad=Part('warm pad', '', gain=0.5), figure=Part('muted guitar', '0.2.1.2.0.2.3.2.', '02.2102.02.23.2.', 0.55, 0.5),
        leads=('vibraphone', 'reed'), form='intro verse hook verse2 bridge break solo hook2 outro',
    ),
    'Paper Boats': Song(
        tempo=94, root=60, scale='major', thirds=4,
        chords={'verse': '1 1 2 5 1 6M 2 5', 'hook': '4 4m 3 6 2 5 1 5', 'bridge': '3 6 3 6 2 4m 1 5'},
        tunes={
            'verse': "3 - - 5 7 - 5 - | 3 - - 5 1' - 7 - | 6 - - 4 2 - 4 - | 5 - - - . . 5 6 |"
                     "7 - - 5 3 - 5 - | 6 - - 3 #1 - 3 - | 4 - 6 - 1' - 6 - | 5 - - - . . . .",
            'hook': "6 - 1' - 3' - 2' 1' | 1' - b6 - 4 - - . | 7 - 5 - 3 - 5 - | 6 - - - 1' - - . |"
                    "4 - 6 - 1' - 6 - | 7 - 5 - 2' - 7 - | 1' - - 5 3 - - - | 2 - - - . . . .",
            'bridge': "5 - 7 - 5 - 3 - | 1' - 6 - 3 - - . | 5 - 7 - 2' - 7 - | 1' - - - 6 - - . |"
                      "6 - 4 - 2 - 4 - | b6 - - 4 1' - - . | 5 - - 3 1 - 3 - | 5 - - - - - . .",
        },
        drums={'soft kick': ('X.....x.X.....x.', 'X..x..x.X..x..x.'), 'rim': ('..x...x....x..x.', 'x..x...x..x.x...'),
               'shaker': (SIXTEENTHS, SIXTEENTHS), 'low conga': ('', '......x.......xx'), 'conga': ('', '...x.....x..x...')},
        bass=Part('round bass', 'R-----5-5-----R-', 'R--R--5-5--5--a-', 0.9),
        comping=Part('nylon', 'x-.x-.x-..x-.x-.', 'x-.x-.xx.xx-.xx.', 0.95, -0.2),
        pad=Part('strings', '', gain=0.45), figure=Part('marimba', '0.1.2.3.2.1.2.1.', '01.23.21.12.32.1', 0.5, 0.4),
        leads=('flute', 'flute'), form='soft_intro verse hook bridge verse2 break hook2 outro',
        fills=('conga', 'low conga', 'conga'),
    ),
    'Neon Laundry': Song(
        tempo=110, root=57, scale='minor', pumping=0.35,
        chords={'verse': '1 1 6 7', 'hook': '6 7 1 3 6 7 5M 1', 'bridge': '4 1 4 5 4 1 2 5M'},
        tunes={
            'verse': "1' - 5 - 1' 2' 3' - | 2' - 1' - 5 - - . | 3' - 1' - 6 - 1' - | 2' - 7 - - . . . |"
                     "1' - 5 - 1' 2' 3' - | 5' - 3' - 1' - - . | 6 - 1' - 3' - 4' - | 2' - - - 7 - . .",
            'hook': "3' - - 4' 3' - 1' - | 2' - - 3' 2' - 7 - | 1' - - 2' 3' - 5' - | 5' - - - 3' - . . |"
                    "6' - - 5' 3' - 1' - | 2' - - 4' 2' - 7 - | #7 - - 2' 5' - 4' - | 3' - 2' 1' - - . .",
            'bridge': "4' - - - 1' - - - | 3' - - - 5 - - - | 4' - 3' - 1' - 6 - | 7 - - - 5 - - . |"
                      "4' - - - 6' - - - | 5' - - - 3' - - - | 4' - 2' - 6 - 4 - | 5 - - - #7 - - .",
        },
        drums={'kick': (FOUR, FOUR), 'big snare': (BACKBEAT, '....X.......X..o'), 'hat': (OFFBEAT, SIXTEENTHS),
               'open hat': ('', OFFBEAT)},
        bass=Part('saw bass', 'R.R.R.R.R.R.R.R.', 'R.rR8.rRR.rR8.a.', 0.85),
        comping=Part('saws', 'x--.....x--.....', 'x-.x-.x-..x-.x-.', 0.55, -0.2),
        pad=Part('pad', '', gain=0.6), figure=Part('square lead', '0.2.1.2.3.2.1.2.', '0213021302134213', 0.3, 0.55, 0.4),
        leads=('soft lead', 'saw lead'), form='intro groove verse hook verse2 rise hook bridge break hook2 outro',
        fills=('high tom', 'tom', 'low tom'),
    ),
    'Corner Shop': Song(
        tempo=78, root=67, scale='major', swing=0.2,
        chords={'verse': '1 4 1 5', 'hook': '1 5 6 4 1 5 4 5', 'bridge': '2 3 4 5 2 3 4 4'},
        tunes={
            'verse': "5 5 - 3 5 - 6 5 | 4 - - 1 - . . . | 5 5 - 3 5 - 1' 7 | 5 - - 2 - . . . |"
                     "3 3 - 5 3 - 2 1 | 6, - 1 4 - 3 1 . | 3 - 5 - 3 2 1 - | 2 - - - . . 5 -",
            'hook': "1' - 7 1' - 5 3 - | 2' - 7 5 - . 5 - | 1' - 7 1' - 3' 1' - | 6 - - 4 - . . . |"
                    "5 - 3 5 - 1' 5 - | 7 - 5 2 - . 5 - | 6 - 4 6 - 1' 6 - | 5 - - - . . . .",
            'bridge': "4 - 6 - 4 - 2 - | 5 - 7 - 5 - 3 - | 6 - 1' - 6 - 4 - | 2' - 7 - 5 - - . |"
                      "4 - 6 - 2' - 6 - | 5 - 7 - 3' - 7 - | 1' - 6 - 4 - 6 - | 1' - - - . . . .",
        },
        drums={'kick': ('........X.......', 'X.......X.....x.'), 'rim': ('........X.......', '........X..o...o'),
               'hat': ('..x...x...x...x.', 'x.xox.xox.xox.xo'), 'cowbell': ('', '......o.......o.'), 'shaker': (SIXTEENTHS,) * 2},
        bass=Part('deep bass', 'R--.5-8-..R-3-5-', 'R--.5-8-R-..3-5-', 0.8),
        comping=Part('organ', '....x.......x...', '....x..x....x.x.', 0.62, -0.25),
        pad=Part('warm pad', '', gain=0.35), figure=Part('muted guitar', '....0.2.....0.2.', '..0.20..2.0.2.0.', 0.6, 0.45),
        leads=('reed', 'brass'), form='intro verse hook verse2 break hook2 outro', fills=('high tom', 'snare', 'low tom'),
    ),
    'Long Shadows': Song(
        tempo=82, root=62, scale='dorian', thirds=4, swing=0.3,
        chords={'verse': '1 4 1 4', 'hook': '6 5m 1 3 6 5m 4 4', 'bridge': '2 3 2 3 2 3 4 5m'},
        tunes={
            'verse': "3 - - 5 - 7 5 - | 6 - - 4 - 1 - . | 3 - - 5 - 1' 7 - | 6 - - - . . . . |"
                     "5 - - 3 - 1 3 - | 4 - - 6 - 1' - . | 7 - 5 3 - 1 2 - | 1 - - - . . . .",
            'hook': "1' - - 3' - 1' 6 - | 7 - - 2' - 7 5 - | 5 - - 1' - 7 5 - | 3 - 5 - 7 - - . |"
                    "1' - - 3' - 4' 3' - | 2' - - 7 - 5 2 - | 4 - 6 - 1' - 6 - | 4 - - - . . . .",
            'bridge': "2' - - - 6 - - - | 3' - - - 7 - - - | 4' - - 2' - 6 - . | 5' - - 3' - 7 - . |"
                      "2' - - - 6 - 4 - | 3' - - - 7 - 5 - | 6 - 1' - 4' - 1' - | 2' - - - - - . .",
        },
        drums={'soft kick': ('X......xX.x.....', 'X..x...x..X...x.'), 'brush': (BACKBEAT, '....X..o.o..X..o'),
               'rim': ('', '............x...'), 'hat': (EIGHTHS, 'x.oxx.oox.oxx.oo'), 'ride': ('', 'x...x...x...x...')},
        bass=Part('round bass', 'R-----..r-R-..5-', 'R--r--5-R-..8-a-', 1.0),
        comping=Part('electric piano', 'x------..x--....', 'x---..x--.x-..x-', 0.85, -0.2),
        pad=Part('warm pad', '', gain=0.4), figure=Part('nylon', '0...2...3...2...', '0.2.3.2.4.3.2.1.', 0.5, 0.45),
        leads=('vibraphone', 'reed'), form='soft_intro verse hook solo bridge hook2 outro', fills=('brush', 'brush', 'rim'),
    ),
    'Tin Roof Summer': Song(
        tempo=116, root=65, scale='major',
        chords={'verse': '1 4 5 1', 'hook': '4 1 5 1 4 1 2+5 1', 'bridge': '6 2 5 1 6 2 4 5'},
        tunes={
            'verse': "3 3 - 5 - 3 1 . | 4 4 - 6 - 4 1 . | 2 2 - 5 - 4 2 . | 3 - 1 - . . . . |"
                     "3 3 - 5 - 1' 5 . | 6 6 - 4 - 6 1' . | 7 - 5 - 4 2 7, - | 1 - - - . . . .",
            'hook': "6 - 1' 6 - 4 6 - | 5 - 3 5 - 1' 5 - | 7 - 2' 7 - 5 7 - | 1' - 5 3 - . . . |"
                    "6 - 1' 6 - 4' 1' - | 3' - 1' 5 - 3 5 - | 4 - 6 - 7 - 2' - | 1' - - - . 1' 1' .",
            'bridge': "1' - 6 - 3 - 6 - | 2' - 6 - 4 - 6 - | 7 - 5 - 2 - 5 - | 1' - - 5 3 - . . |"
                      "1' - 6 - 3' - 1' - | 2' - 6 - 4' - 2' - | 1' - 6 - 4 - 6 - | 7 - - - 2' - . .",
        },
        drums={'kick': (FOUR, 'X...X...X...X.x.'), 'snare': ('...o..o....o..o.', '...x..x....x..x.'),
               'shaker': (SIXTEENTHS,) * 2, 'cowbell': ('', 'x...x.x.x...x.x.'), 'conga': ('......x.......x.', '..x...x...x..xx.'),
               'low conga': ('', 'x.......x.......')},
        bass=Part('finger bass', 'R--.5-..R--.5-..', 'R-.5.-8.R-.5.-a.', 0.95),
        comping=Part('guitar', '..x...x...x...x.', '..x..xx...x..xx.', 0.55, -0.3),
        pad=Part('organ', '', gain=0.22), figure=Part('marimba', '0.2.3.2.0.2.3.2.', '0.23.2340.23.234', 0.6, 0.4),
        leads=('steel drum', 'steel drum'), form='groove verse hook verse2 hook bridge break solo hook2 outro',
        fills=('high tom', 'tom', 'conga'),
    ),
    'Elevator to Mars': Song(
        tempo=118, root=64, scale='dorian', thirds=4, pumping=0.2,
        chords={'verse': '1 1 4 4', 'hook': '3 4 1 1 3 4 5m 5m', 'bridge': '6 7 6 7 6 7 1 2'},
        tunes={
            'verse': "1 . 3 4 . 5 - . | 7 5 . 4 3 - 1 . | 1 . 3 4 . 6 - . | 1' 6 . 4 2 - 1 . |"
                     "1 . 3 4 . 5 - . | 7 - 1' 7 5 - 3 . | 4 . 6 1' . 2' - . | 1' - 6 4 - - . .",
            'hook': "5 - 7 - 3' - 2' 7 | 1' - 6 - 4 - - . | 5 - 7 1' - 7 5 3 | 1 - - - . . 3 4 |"
                    "5 - 7 - 3' - 5' 3' | 4' - 1' - 6 - - . | 2' - 7 - 5 - 2 - | 7 - - - 5 - . .",
            'bridge': "1' - - - 3' - 1' - | 2' - - - 4' - 2' - | 3' - - - 1' - 6 - | 4' - 2' - 7 - - . |"
                      "1' - 3' - 6 - 1' - | 2' - 4' - 7 - 2' - | 3' - - 5' - 3' 1' - | 4' - - 2' - - . .",
        },
        drums={'kick': (FOUR, FOUR), 'clap': (BACKBEAT, BACKBEAT), 'hat': (SIXTEENTHS,) * 2, 'open hat': (OFFBEAT,) * 2,
               'tambourine': ('', '..x...x...x...xx'), 'low conga': ('', '...x......x.....')},
        bass=Part('finger bass', 'R.8.R.8.R.8.R.8.', 'R.8.r.8RR.8.7.5a', 1.0),
        comping=Part('muted guitar', '.xx..xx..xx..xxx', 'xxx.xxx.xx.xx.xx', 0.65, -0.4),
        pad=Part('strings', '', gain=0.5), figure=Part('electric piano', '..0-..2-..1-..2-', '..02..13..24..31', 0.5, 0.35),
        leads=('soft lead', 'saws'), form='groove verse hook verse2 rise hook bridge break solo hook2 outro',
    ),
    'Slow Ferry': Song(
        tempo=72, root=65, scale='major',
        chords={'verse': '1 5 6 4', 'hook': '4 5 6 3 4 1 2 5', 'bridge': '6 5 4 1 6 5 2 5'},
        tunes={
            'verse': "3 - 5 - 3 - 2 1 | 2 - - - 5, - . . | 1 - 3 - 6 - 5 3 | 4 - - - . . . . |"
                     "5 - 1' - 5 - 4 3 | 2 - - 5 - - . . | 3 - 6 - 1' - 7 6 | 6 - 4 - - . . .",
            'hook': "1' - - 6 4 - 6 - | 2' - - 7 5 - 7 - | 3' - - 1' 6 - 1' - | 7 - 5 - - . . . |"
                    "6 - 1' - 4' - 3' 1' | 5 - - - 3 - 5 - | 6 - 4 - 2 - 4 - | 5 - - - - - . .",
            'bridge': "6 - - - 3 - - - | 5 - - - 2 - - - | 4 - - 6 1' - - - | 5 - - - - . . . |"
                      "1' - - - 6 - - - | 7 - - - 5 - - - | 4 - 6 - 2' - 1' - | 7 - - - 2' - - .",
        },
        drums={'soft kick': ('X.......X.......', 'X......xX.......'), 'brush': (BACKBEAT, BACKBEAT),
               'ride': ('x...x...x...x...', 'x.x.x.x.x.x.x.x.'), 'hat': ('', '..o...o...o...o.')},
        bass=Part('finger bass', 'R-------5-------', 'R-----5-8---5-a-', 0.95),
        comping=Part('piano', 'x---x---x---x---', 'x-x-x-x-x-x-x-x-', 0.75, -0.1),
        pad=Part('strings', '', gain=0.6), figure=Part('bells', '0.......2.......', '0...2...3...2...', 0.3, 0.5, 0.5),
        leads=('piano', 'reed'), form='verse hook verse2 bridge hook2 outro', fills=('brush', 'tom', 'low tom'),
    ),
    'Loud Shoes': Song(
        tempo=106, root=63, scale='mixolydian', swing=0.12,
        chords={'verse': '17 17 47 17', 'hook': '47 7M 17 17 47 7M 5m 17', 'bridge': '6 2 6 2 6 2 5m 4+5M'},
        tunes={
            'verse': "1 1 . 3 . 5 3 . | 1 . b7, 1 - . . . | 4 4 . 6 . 1' 6 . | 5 . 3 1 - . . . |"
                     "1 1 . 3 . 5 3 . | 7 . 5 3 - . 1 2 | 4 . 6 4 . b3 1 . | 1 - - - . . . .",
            'hook': "1' - 1' 6 . 4 6 . | 7 - 7 4 . 2 4 . | 5 . 3 5 . 1' 5 . | 3 - 1 - . . 5 6 |"
                    "1' - 1' 6 . 4' 1' . | 2' - 7 4 . 7 2' . | 2' - 7 5 . 4 2 . | 1 - - - . 1' 1' .",
            'bridge': "3' - - 1' - 6 - . | 2' - - 6 - 4 - . | 3' - - 1' - 3' - . | 4' - - 2' - 6 - . |"
                      "3' - 1' - 6 - 3 - | 2' - 6 - 4 - 2 - | 7 - 5 - 2 - 5 - | 6 - 1' - 2' - 5 .",
        },
        drums={'kick': ('X.x.......x..x..', 'X.x..x....xx.x..'), 'snare': ('....X..o.o..X..o', '....X..o.o.oX..o'),
               'hat': (EIGHTHS, SIXTEENTHS), 'cowbell': ('', 'x...x...x...x...')},
        bass=Part('finger bass', 'R..R..7.8..R.57.', 'R.rR..7.8.R..57a', 1.0),
        comping=Part('guitar', '...x...x..x....x', '.xx..xx..xx.x..x', 0.5, -0.4),
        pad=Part('organ', '', gain=0.25), figure=Part('brass', '......0.......2.', '0..0......2..20.', 0.55, 0.35),
        leads=('reed', 'brass'), form='groove verse hook verse2 solo bridge break hook2 outro',
    ),
    'Kites': Song(
        tempo=128, root=62, scale='major',
        chords={'verse': '1 1 4 4 6 6 5 5', 'hook': '1 5 2 4 1 5 4 4', 'bridge': '6 4 1 5 6 4 2 5'},
        tunes={
            'verse': "3 - 3 2 3 - 5 - | 3 - 2 1 - . . . | 4 - 4 3 4 - 6 - | 4 - 3 1 - . . . |"
                     "6 - 6 5 6 - 1' - | 6 - 5 3 - . . . | 5 - 5 4 5 - 2 - | 2 - - - . . 5 5",
            'hook': "5' - 3' - 1' - 3' - | 2' - 7 - 5 - 7 - | 4' - 2' - 6 - 2' - | 1' - 6 - 4 - 5 6 |"
                    "5' - 3' - 1' - 3' - | 2' - 7 - 5 - 5' - | 4' - 3' - 1' - 6 - | 1' - - - - - . .",
            'bridge': "1' - - - 6 - - - | 1' - - - 4 - - - | 5 - - 3 5 - 1' - | 7 - - - 2' - - . |"
                      "3' - - - 1' - - - | 4' - - - 1' - - - | 6 - 2' - 4' - 2' - | 5' - - - 2' - - .",
        },
        drums={'kick': ('X.......X.x.....', 'X..x..x.X.x...x.'), 'big snare': (BACKBEAT, BACKBEAT),
               'hat': ('x.x.x.x.x.x.x.x.', 'x.x.x.x.x.x.x.x.'), 'open hat': ('', 'x...x...x...x...'), 'tambourine': ('', BACKBEAT)},
        bass=Part('finger bass', 'R-R-R-R-R-R-R-R-', 'R-R-R-R-R-8-5-a-', 0.95),
        comping=Part('guitar', 'x---..x-x---..x-', 'x-x-xxx-x-x-xxx-', 0.6, -0.45),
        pad=Part('organ', '', gain=0.25), figure=Part('guitar', '0.1.2.1.3.1.2.1.', '0.12.12.3.12.12.', 0.6, 0.5),
        leads=('soft lead', 'saw lead'), form='groove verse hook verse2 hook bridge break hook2 hook2 outro',
        fills=('snare', 'high tom', 'low tom'),
    ),
}  # fmt: skip

RADIO = {
    'Two Left Feet': Song(  # a shuffle
        tempo=126, root=65, scale='major', swing=0.33, swung=2, thirds=4,
        chords={'verse': '1 6M 2 5 1 6M 2 5', 'hook': '4 4m 1 6M 2 5 1 1', 'bridge': '3M 3M 6M 6M 2M 2M 5 5'},
        tunes={
            'verse': "5 - 3 5 - 3 1 . | 3 - #1 3 - 6 5 . | 4 - 2 4 - 6 1' . | 7 - 5 2 - . . . |"
                     "5 - 3 5 - 1' 5 . | 3 - #1 3 - 5 3 . | 4 - 6 4 - 2 1 . | 7, - 2 5 - . . .",
            'hook': "1' - 6 1' - 4' 1' . | 1' - b6 4 - . 5 6 | 5 - 3 5 - 1' 3' . | 3' - #1' 6 - . . . |"
                    "2' - 1' 6 - 4 6 . | 7 - 2' 7 - 5 4 . | 3 - 5 1' - 5 3 . | 1 - - - . . . .",
            'bridge': "7 - - #5 - 3 - . | 7 - - 3' - 7 - . | 6 - - #1' - 3' - . | 6 - - 3 - . . . |"
                      "6 - - #4 - 2 - . | 6 - - 2' - 6 - . | 7 - 5 - 2' - 7 - | 5 - - - . . . .",
        },
        drums={'soft kick': ('X.......X.......', 'X.....x.X.....x.'), 'brush': (BACKBEAT,) * 2,
               'ride': ('x...x.x.x...x.x.',) * 2, 'hat': ('....x.......x...',) * 2, 'tambourine': ('', '....x.......x...')},
        bass=Part('finger bass', 'R---3---5---a---', 'R---3---5---b-a-', 1.05),
        comping=Part('piano', '..x-....x-....x-', 'x-..x-x-..x-..x-', 0.7, -0.2),
        pad=Part('organ', '', gain=0.2), figure=Part('vibraphone', '0...2...3...2...', '0.1.2.3.4.3.2.1.', 0.4, 0.45),
        leads=('reed', 'brass'), form='intro verse hook solo verse2 bridge break hook2 outro', fills=('snare', 'tom', 'snare'),
    ),
    'Static Hearts': Song(  # house
        tempo=122, root=60, scale='minor', thirds=4, pumping=0.5,
        chords={'verse': '1 1 6 6', 'hook': '6 7 1 5m 6 7 3 3', 'bridge': '4 4 6 6 4 4 7 7'},
        tunes={
            'verse': "5 - . 5 - . 3 - | 1 - - - . . . . | 6 - . 5 - . 3 - | 1 - - - . . 1 2 |"
                     "5 - . 5 - . 7 - | 5 - - 3 - . . . | 6 - . 1' - . 6 - | 5 - 3 - 1 - . .",
            'hook': "3' - . 1' - . 6 - | 2' - . 7 - . 4 - | 1' - . 5 - . 3 5 | 7 - - 5 - . . . |"
                    "3' - . 1' - . 3' - | 4' - . 2' - . 7 - | 5' - . 3' - . 7 - | 5 - - - . . . .",
            'bridge': "1' - - - 6 - - - | 4 - - - - - . . | 3' - - - 1' - - - | 6 - - - - - . . |"
                      "4' - - - 1' - - - | 6 - - 1' 4' - - - | 2' - - - 7 - - - | 4 - - - - - . .",
        },
        drums={'long kick': (FOUR, FOUR), 'clap': (BACKBEAT, BACKBEAT), 'open hat': (OFFBEAT,) * 2,
               'shaker': ('', SIXTEENTHS), 'rim': ('...x..x....x..x.', '...x..x...x..x..')},
        bass=Part('square bass', '..R...R...R...R.', '..RR..R8..RR..7a', 0.95),
        comping=Part('organ', 'x--x--x...x--x..', 'x--x--x.x-.x--x.', 0.5, -0.25),
        pad=Part('pad', '', gain=0.6), figure=Part('saws', '0..2..3...1..2..', '0..2..3.0..2..4.', 0.35, 0.5, 0.45),
        leads=('soft lead', 'square lead'), form='groove groove verse hook rise verse2 bridge break hook2 groove outro',
        fills=('clap', 'snare', 'clap'),
    ),
    'Undertow': Song(
        tempo=74, root=59, scale='minor', thirds=4, swing=0.15,
        chords={'verse': '1 6 1 6', 'hook': '4 7 3 6 4 7 1 1', 'bridge': '6 5m 4 4 6 5m 1 1'},
        tunes={
            'verse': "5 - - - 3 - 5 - | 6 - - - 5 - 3 - | 5 - - 7 5 - 3 - | 1 - - - . . . . |"
                     "1' - - - 7 - 5 - | 6 - - - 3 - - - | 5 - 3 - 1 - 3 - | 1 - - - . . . .",
            'hook': "4' - - - 1' - 6 - | 2' - - - 7 - 4 - | 5' - - - 3' - 7 - | 6 - 1' - 3' - - . |"
                    "4' - - 3' 1' - 6 - | 4' - - 2' 7 - 4 - | 3' - - - 1' - 5 - | 1' - - - . . . .",
            'bridge': "3' - - - - - 1' - | 2' - - - - - 7 - | 1' - - - 6 - 4 - | 6 - - - - - . . |"
                      "3' - - - - - 5' - | 4' - 2' - 7 - 5 - | 3' - - - 1' - - - | 5 - - - - - . .",
        },
        drums={'long kick': ('X.........X.....', 'X......x..X.....'), 'snare': ('....x.......x...', '....X.......X..o'),
               'hat': ('x.x.x.x.x.x.x.x.', 'xoxxxoxoxoxxxoxx'), 'rim': ('', '.......x..x.....')},
        bass=Part('deep bass', 'R------.....R-5-', 'R-----..8-..R-a-', 0.8),
        comping=Part('electric piano', 'x-------..x-----', 'x-----x-..x---x-', 0.75, -0.15, 0.35),
        pad=Part('pad', '', gain=0.6), figure=Part('bells', '0.....2.....3...', '0..2..3..2..4..2', 0.35, 0.5, 0.6),
        leads=('vibraphone', 'flute'), form='soft_intro verse hook bridge hook2 outro', fills=('rim', 'snare', 'tom'),
    ),
}  # fmt: skip

# Short enough for a dance
CLUB_FORM = 'groove verse hook short_bridge last_hook outro'
FIRST_DANCE_FORM = 'groove verse last_hook outro'  # a minute
CLUB = {
    'Harbour Lights': Song(
        tempo=104, root=65, scale='major', thirds=4, pumping=0.25,
        chords={'verse': '4 3 2 1', 'hook': '2 5 1 6 2 5 1 1', 'bridge': '6 3 4 5'},
        tunes={
            'verse': "6 - 1' - 6 - 4 - | 5 - 7 - 5 - 3 - | 4 - 6 - 4 - 2 - | 3 - - 1 - . . .",
            'hook': "6 - 4 6 - 1' 6 - | 7 - 5 7 - 2' 7 - | 3' - 1' 5 - 3 5 - | 6 - - 3 - . 3 5 |"
                    "6 - 4 6 - 2' 1' - | 7 - 5 2' - 7 5 - | 1' - - 5 - 3 5 - | 1' - - - . . . .",
            'bridge': "1' - - 6 - 3 - . | 7 - - 5 - 3 - . | 1' - - 6 - 4 - . | 7 - - 2' - - . .",
        },
        drums={'kick': (FOUR, FOUR), 'clap': (BACKBEAT, BACKBEAT), 'hat': (OFFBEAT, SIXTEENTHS), 'open hat': ('', OFFBEAT)},
        bass=Part('round bass', 'R.8.R.8.R.8.R.8.', 'R.8.R.8.R.8.5.a.', 0.95),
        comping=Part('electric piano', '..x-..x-..x-..x-', 'x-.x-.x-..x-.x-.', 0.75, -0.25),
        pad=Part('strings', '', gain=0.5), figure=Part('muted guitar', '0.2.1.2.0.2.1.2.', '02.202.102.202.3', 0.5, 0.45),
        leads=('vibraphone', 'soft lead'), form=FIRST_DANCE_FORM,
    ),
    'Night Shift': Song(
        tempo=114, root=62, scale='minor', pumping=0.4,
        chords={'verse': '1 4 6 5M', 'hook': '1 3 7 4 1 3 6 5M', 'bridge': '4 1 4 5M'},
        tunes={
            'verse': "5 - 3 1 - 3 5 - | 6 - 4 1 - . . . | 1' - 6 3 - 6 1' - | #7 - 5 2 - . . .",
            'hook': "5 - 1' - 3' - 1' - | 7 - 3' - 5' - 3' - | 4' - 2' - 7 - 2' - | 1' - 6 - 4 - . . |"
                    "5 - 1' - 3' - 1' - | 7 - 3' - 5' - 3' - | 6' - 3' - 1' - 3' - | 2' - #7 - 5 - . .",
            'bridge': "6 - - 1' - 4' - . | 5 - - 1' - 3' - . | 6 - - 4 - 1 - . | 5 - - #7 - - . .",
        },
        drums={'hard kick': (FOUR, FOUR), 'clap': (BACKBEAT, BACKBEAT), 'hat': (SIXTEENTHS,) * 2, 'open hat': ('', OFFBEAT)},
        bass=Part('acid bass', 'R.rR.rR.R.rR.r8.', 'RrR8rR8rRrR8r8Ra', 0.75),
        comping=Part('saws', 'x.....x.....x...', 'x..x..x...x..x..', 0.5, -0.25),
        pad=Part('pad', '', gain=0.5), figure=Part('square lead', '0.1.2.1.0.1.2.1.', '0121012301210124', 0.3, 0.5),
        leads=('square lead', 'saw lead'), form=CLUB_FORM, fills=('clap', 'snare', 'snare'),
    ),
    'Green Wave': Song(
        tempo=124, root=60, scale='major', pumping=0.5,
        chords={'verse': '1 5 6 4', 'hook': '4 5 6 1 4 5 6 6', 'bridge': '2 4 6 5'},
        tunes={
            'verse': "1' - 5 - 3 - 5 - | 7 - 5 - 2 - 5 - | 1' - 6 - 3 - 6 - | 6 - 4 - 1 - . .",
            'hook': "1' 1' - 6 1' - 4' - | 2' 2' - 7 2' - 5' - | 3' 3' - 1' 3' - 6' - | 5' - 3' - 1' - . . |"
                    "1' 1' - 6 1' - 4' - | 2' 2' - 7 2' - 5' - | 6' - 3' - 1' - 3' - | 6 - - - . . . .",
            'bridge': "2' - - 6 - 4 - . | 1' - - 4' - 1' - . | 3' - - 1' - 6 - . | 2' - - 7 - - . .",
        },
        drums={'hard kick': (FOUR, FOUR), 'clap': (BACKBEAT, BACKBEAT), 'open hat': (OFFBEAT,) * 2, 'hat': ('', SIXTEENTHS)},
        bass=Part('saw bass', '..R...R...R...R.', '..RR..RR..RR..8a', 0.9),
        comping=Part('saws', 'x--x--x.x--x--x.', 'x-.x-.xx.xx-.xx.', 0.55, -0.2),
        pad=Part('pad', '', gain=0.5), figure=Part('bells', '0.2.1.2.3.2.1.2.', '0213021302134213', 0.25, 0.5, 0.4),
        leads=('soft lead', 'saws'), form=CLUB_FORM, fills=('clap', 'snare', 'snare'),
    ),
    'Rooftops': Song(
        tempo=140, root=57, scale='minor', pumping=0.2,
        chords={'verse': '1 6 3 7', 'hook': '1 7 6 4 1 7 6 5M', 'bridge': '6 7 1 1'},
        tunes={
            'verse': "1' - . 1' 2' 3' - . | 3' - . 1' 6 - . . | 5' - . 3' 7 - 3' . | 2' - - 7 - . . .",
            'hook': "5' - 3' 1' - 3' 5' - | 4' - 2' 7 - 2' 4' - | 3' - 1' 6 - 1' 3' - | 4' - 1' 6 - . . . |"
                    "5' - 3' 1' - 3' 5' - | 7' - 4' 2' - 4' 7' - | 6' - 3' 1' - 3' 1' - | 2' - #7 - 5 - . .",
            'bridge': "1' - - - 3' - 6' - | 2' - - - 4' - 7' - | 5' - - 3' - 1' - - | 5 - - - . . . .",
        },
        drums={'hard kick': ('X.........X.....', 'X.x.......X..x..'), 'big snare': (BACKBEAT, '....X..o.o..X..o'),
               'hat': (EIGHTHS, SIXTEENTHS), 'ride': ('', 'x.x.x.x.x.x.x.x.')},
        bass=Part('acid bass', 'R--R--..8-..R-7-', 'R-rR-.8-R-r.8-7a', 0.75),
        comping=Part('saws', 'x-....x-......x-', 'x-.x-.x-..x-.x-.', 0.5, -0.25),
        pad=Part('strings', '', gain=0.5), figure=Part('square lead', '0.2.3.2.0.2.3.2.', '0232023402320254', 0.3, 0.5),
        leads=('square lead', 'saw lead'), form=CLUB_FORM,
    ),
}  # fmt: skip

PLACES = {
    'First Light': Song(  # the menu
        tempo=84, root=62, scale='major',
        chords={'verse': '1 3 4 1 6 3 4 5', 'hook': '4 5 1 6 4 5 3 6', 'bridge': '2 6 2 6 4 1 4 5'},
        tunes={
            'verse': "5 - - - 3 - 5 - | 7 - - - 5 - - . | 6 - - 5 4 - 1 - | 3 - - - - . . . |"
                     "1' - - - 6 - 3 - | 7 - - - 5 - - . | 6 - - 1' 4' - 3' 1' | 2' - - - - - . .",
            'hook': "1' - - 4' 3' - 1' - | 2' - - 5' 4' - 2' - | 5' - - 3' 1' - 5 - | 6 - 1' - 3' - - . |"
                    "4' - - 3' 1' - 6 - | 5' - - 4' 2' - 7 - | 3' - - 2' 7 - 5 - | 6 - - - - - . .",
            'bridge': "4 - - - 6 - - - | 1' - - - 3' - - - | 2' - - - 6 - 4 - | 3 - - - - - . . |"
                      "6 - - - 1' - - - | 5 - - - 1' - - - | 4' - 3' - 1' - 6 - | 2' - - - - - . .",
        },
        drums={'soft kick': ('X.......x.......', 'X.....x.X.......'), 'brush': ('', BACKBEAT),
               'shaker': ('x.o.x.o.x.o.x.o.', SIXTEENTHS), 'low tom': ('', '..............xx')},
        bass=Part('round bass', 'R---------------', 'R-----R-5---8---', 0.9),
        comping=Part('piano', 'x---x---x---x---', 'x-x-x-x-x-x-x-x-', 0.65, -0.15),
        pad=Part('strings', '', gain=0.75), figure=Part('nylon', '0.1.2.1.3.1.2.1.', '0.1.2.3.4.3.2.1.', 0.55, 0.45, 0.35),
        leads=('piano', 'strings'), form='soft_intro verse hook bridge break hook2 outro', fills=('tom', 'low tom', 'low tom'),
    ),
    'Knuckle Business': Song(  # fights
        tempo=138, root=57, scale='phrygian',
        chords={'verse': '1 1 2 1', 'hook': '1 2 3 2 1 2 7 1', 'bridge': '6 6 7 7 6 6 2 2'},
        tunes={
            'verse': "1' . 1' 2' . 1' . . | 5 . 5 1' - . . . | 2' . 2' 4' . 2' . . | 1' - 7 5 - . . . |"
                     "1' . 1' 2' . 3' . . | 5' . 3' 1' - . . . | 4' . 2' 6 . 2' . . | 1' - - - . . . .",
            'hook': "5' - 3' - 1' - 3' - | 6' - 4' - 2' - 4' - | 5' - 7' - 5' - 3' - | 4' - 2' - 6 - . . |"
                    "5' - 3' - 1' - 3' - | 6' - 4' - 2' - 4' - | 4' - 2' - 7 - 2' - | 1' - - - . 1' 1' .",
            'bridge': "1' - - - 3' - - - | 6 - - - 3' - 1' - | 2' - - - 4' - - - | 7 - - - 4' - 2' - |"
                      "3' - - - 1' - - - | 6 - 1' - 3' - 6' - | 4' - - - 2' - - - | 6' - 4' - 2' - 6 -",
        },
        drums={'hard kick': ('X..x..x.X..x..x.', 'X.xx..x.X.xx..x.'), 'big snare': (BACKBEAT, '....X..o.o..X.oo'),
               'hat': (EIGHTHS, SIXTEENTHS), 'low tom': ('x.....x.....x...', 'x..x..x..x..x.x.')},
        bass=Part('acid bass', 'R.RR.RR.R.RR.RR.', 'RrRRrR8RRrRRr8Ra', 0.85),
        comping=Part('saws', 'x-....x-x-....x-', 'x-.x-.x-x-.x-.xx', 0.6, -0.25),
        pad=Part('strings', '', gain=0.45), figure=Part('brass', '0...0...0.......', '0..0..0...2.2...', 0.5, 0.35),
        leads=('square lead', 'saw lead'), form='groove verse hook verse2 hook bridge rise solo hook2 hook2 outro',
        fills=('big snare', 'tom', 'low tom'),
    ),
    'Lucky Cherries': Song(  # the casino
        tempo=132, root=60, scale='major', swing=0.33, swung=2, thirds=4,
        chords={'verse': '1 6M 2 5 3 6M 2 5', 'hook': '2 5 1 6 4 4m 3+6M 2+5', 'bridge': '4 4 1 1 2M 2M 5 5'},
        tunes={
            'verse': "3 - 5 7 - 5 3 . | 3 - #1 3 - 6 - . | 4 - 6 1' - 6 4 . | 5 - 7 2' - . . . |"
                     "7 - 5 3 - 5 7 . | 6 - #1' 3' - 6 - . | 2' - 1' 6 - 4 2 . | 7 - 5 4 - . . .",
            'hook': "4' - 2' 1' - 6 4 . | 2' - 7 5 - 4 2 . | 3 - 5 1' - 7 5 . | 6 - - 3 - . . . |"
                    "1' - 6 4 - 6 1' . | 1' - b6 4 - . . . | 7 - 5 - 3' - #1' - | 4' - 6 - 7 - 2' -",
            'bridge': "6 - 1' 6 - 4 1 . | 4 - 6 1' - - . . | 5 - 1' 5 - 3 1 . | 3 - 5 1' - - . . |"
                      "6 - #4 2 - #4 6 . | 2' - 6 #4 - - . . | 7 - 5 2 - 5 7 . | 2' - 7 5 - - . .",
        },
        drums={'soft kick': ('X.......x.......', 'X.....x.X.......'), 'brush': ('....x.......x...', '....X..o....X...'),
               'ride': ('x...x.x.x...x.x.',) * 2, 'hat': ('....x.......x...',) * 2},
        bass=Part('finger bass', 'R---3---5---a---', 'R---3---5---b-a-', 1.1),
        comping=Part('organ', '..x.....x.....x.', 'x...x.x...x...x.', 0.45, -0.25),
        pad=None, figure=Part('vibraphone', '0...2...3...2...', '0.1.2.3.4.3.2.1.', 0.4, 0.45),
        leads=('piano', 'vibraphone'), form='groove verse hook solo bridge verse2 break hook2 outro', fills=('brush', 'snare', 'brush'),
    ),
}  # fmt: skip
