"""Makes a recording from a song as it is written down in `songbook`.

Chords are degrees of the scale, one a bar or two joined by `+`: `1 6m 4 5+5M`. M and m force the third, 7 adds a minor
seventh, q replaces the third with the fourth, and b lowers the root.

Tunes are eighths, eight a bar: degrees of the scale, ' and , for the octaves above and below, - to hold, . to rest, and
two sixteenths in brackets: `5 - 3 (23) 1 - . 6,`."""

import re
import zlib
from dataclasses import dataclass, field

import numpy as np

from instruments import RATE, drum, tone

SCALES = {
    'major': [0, 2, 4, 5, 7, 9, 11],
    'minor': [0, 2, 3, 5, 7, 8, 10],
    'dorian': [0, 2, 3, 5, 7, 9, 10],
    'mixolydian': [0, 2, 4, 5, 7, 9, 10],
    'phrygian': [0, 1, 3, 5, 7, 8, 10],
}
STEPS = 16  # in a bar


@dataclass
class Part:
    """An instrument with its figures: one or two bars of sixteenths, for quiet sections and for loud ones."""

    instrument: str
    figure: str
    loud: str = ''
    gain: float = 1.0
    pan: float = 0.0  # -1 left, 1 right
    room: float = 0.2  # how much of it echoes from the walls


@dataclass
class Song:
    tempo: int
    root: int  # the note 1 in the octave of the tunes
    scale: str
    chords: dict  # of verse, hook and bridge
    tunes: dict  # likewise
    drums: dict  # name: figure, or (quiet figure, loud figure)
    bass: Part
    comping: Part
    pad: Part = None
    figure: Part = None  # broken chords
    leads: tuple = ('soft lead', 'square lead')  # of the verse, of the hook
    form: str = 'intro verse hook verse2 hook bridge break hook2 outro'
    swing: float = 0.0  # of a sixteenth, by which every other one is late
    swung: int = 1  # 1 swings sixteenths, 2 eighths
    thirds: int = 3  # notes of a chord
    pumping: float = 0.0  # how far each kick pushes the rest down
    fills: tuple = ('snare', 'tom', 'low tom')
    lead_gain: float = 1.0
    gains: dict = field(default_factory=dict)  # of drums, where they differ from the usual ones


# name: bars, part whose chords and tune it has, what plays; capitals play their loud figures
SECTIONS = {
    'intro': (4, 'hook', 'drums comping figure'),
    'soft intro': (8, 'verse', 'comping pad'),
    'groove': (4, 'verse', 'drums bass comping figure'),
    'verse': (8, 'verse', 'drums bass comping lead'),
    'verse2': (8, 'verse', 'DRUMS bass comping figure pad lead'),
    'rise': (4, 'bridge', 'drums pad figure BASS roll'),
    'hook': (8, 'hook', 'DRUMS BASS COMPING pad lead crash'),
    'solo': (8, 'verse', 'DRUMS BASS COMPING solo'),
    'bridge': (8, 'bridge', 'drums bass pad figure lead'),
    'break': (8, 'hook', 'pad figure lead roll'),
    'short bridge': (4, 'bridge', 'drums BASS pad figure lead roll'),
    'last hook': (8, 'hook', 'DRUMS BASS COMPING pad FIGURE lead second crash'),
    'hook2': (16, 'hook', 'DRUMS BASS COMPING pad FIGURE lead second crash more'),
    'outro': (4, 'hook', 'drums bass comping pad end'),
}
DRUM_GAINS = {
    'kick': 0.62, 'soft kick': 0.6, 'hard kick': 0.42, 'long kick': 0.46, 'snare': 0.62, 'big snare': 0.6, 'clap': 0.7,
    'brush': 0.55, 'rim': 0.5, 'hat': 0.32, 'open hat': 0.26, 'ride': 0.2, 'crash': 0.25, 'shaker': 0.3, 'tambourine': 0.3,
    'cowbell': 0.2,
}  # fmt: skip
DRUM_PANS = {'hat': 0.25, 'open hat': 0.25, 'ride': -0.35, 'shaker': -0.4, 'tambourine': 0.45, 'conga': -0.3}
DRUM_PANS |= {'low conga': -0.15, 'slap': -0.35, 'high tom': -0.3, 'low tom': 0.35, 'rim': -0.1, 'cowbell': 0.3}
STRENGTHS = {'X': 1.0, 'x': 0.72, 'o': 0.4}


# ---- reading what is written


def pitch_of(song, degree):
    """Degrees count from 0 and may leave the octave."""
    return song.root + SCALES[song.scale][degree % 7] + 12 * (degree // 7)


def chord(song, text):
    """Its notes from the root up, in semitones."""
    flat, degree, kind = re.fullmatch(r'(b?)([1-7])([Mm7q]*)', text).groups()
    degree = int(degree) - 1
    notes = [pitch_of(song, degree + 2 * i) - len(flat) for i in range(song.thirds)]
    if 'M' in kind:
        notes[1] = notes[0] + 4
    if 'm' in kind:
        notes[1] = notes[0] + 3
    if 'q' in kind:
        notes[1] = notes[0] + 5
    if '7' in kind:
        notes[3:] = [notes[0] + 10]
    return notes


def harmony(song, part, bar):
    """[(first step, notes)] of a bar."""
    bars = song.chords[part].split()
    chords = bars[bar % len(bars)].split('+')
    return [(i * STEPS // len(chords), chord(song, text)) for i, text in enumerate(chords)]


def tune(song, part):
    """[(step, steps, note)] and the number of bars."""
    notes, step = [], 0
    for token in re.findall(r"\([^)]*\)|[#b]?[1-7][',]*|-|\.", song.tunes[part].replace('|', ' ')):
        inner = re.findall(r"[#b]?[1-7][',]*|-|\.", token)
        for sign in inner:
            long = 2 / len(inner)
            if sign == '-' and notes:
                notes[-1][1] += long
            elif sign[0] in '#b1234567':
                shift = {'#': 1, 'b': -1}.get(sign[0], 0)
                degree = int(sign.lstrip('#b')[0]) - 1 + 7 * (sign.count("'") - sign.count(','))
                notes.append([step, long, pitch_of(song, degree) + shift])
            step += long
    assert step % STEPS == 0, f'{part}: {step / STEPS} bars'
    return notes, int(step // STEPS)


def near(notes, centre):
    """The inversion whose notes lie closest around the centre."""
    return sorted(note + 12 * round((centre - note) / 12) for note in notes)


# ---- playing


class Recording:
    def __init__(self, song, seed):
        self.song, self.rng = song, np.random.default_rng(zlib.crc32(seed.encode()))
        self.step = 60 / song.tempo / 4
        names = [name for name in self.form()]
        self.bars = sum(SECTIONS[name][0] for name in names)
        self.length = int((self.bars * STEPS * self.step + 3) * RATE)
        self.dry, self.wet, self.punch = np.zeros((3, 2, self.length), np.float32)
        self.kicks, self.melody = [], []

    def form(self):
        return [name.replace('_', ' ') for name in self.song.form.split()]

    def at(self, step):
        """Seconds, with swing and a hand that is never quite exact."""
        late = self.song.swing if int(step // self.song.swung) % 2 and step == int(step) else 0
        return (step + late * self.song.swung) * self.step + 0.003 * self.rng.random()

    def add(self, sound, seconds, gain, pan=0.0, room=0.0, punchy=False):
        start = int(seconds * RATE)
        sound = sound[: self.length - start]
        angle = (pan + 1) * np.pi / 4
        for side, share in enumerate((np.cos(angle), np.sin(angle))):
            (self.punch if punchy else self.dry)[side, start : start + len(sound)] += gain * share * sound
            if room:
                self.wet[side, start : start + len(sound)] += gain * share * room * sound

    def hit(self, name, step, strength):
        gain = self.song.gains.get(name, DRUM_GAINS.get(name, 0.4)) * strength * self.rng.uniform(0.92, 1.05)
        self.add(drum(name), self.at(step), gain, DRUM_PANS.get(name, 0), 0.02 if 'kick' in name else 0.12, punchy=True)
        if 'kick' in name and strength > 0.5:
            self.kicks.append(self.at(step))

    def strike(self, part, note, step, steps, strength=1.0, late=0.0):
        sound = tone(part.instrument, int(note), round(steps * self.step * 0.96, 3))
        gain = 0.3 * part.gain * strength * self.rng.uniform(0.9, 1.05)
        self.add(sound, self.at(step) + late, gain, part.pan, part.room)

    def figure_of(self, part, is_loud, bar):
        """[(step, steps, sign)] of this bar."""
        figure = (part.loud if is_loud and part.loud else part.figure).replace(' ', '').replace('|', '')
        notes = []
        for i, sign in enumerate(figure[bar * STEPS % len(figure) :][:STEPS]):
            if sign == '-' and notes:
                notes[-1][1] += 1
            elif sign not in '-.':
                notes.append([i, 1, sign])
        return notes

    def play_bar(self, part_name, bar, start, has, next_root):
        song = self.song
        chords = harmony(song, part_name, bar)

        def notes_at(step):
            return [notes for first, notes in chords if first <= step][-1]

        for name, figures in song.drums.items():
            if not {'drums', 'DRUMS'} & has:
                break
            quiet, loud = (figures, figures) if isinstance(figures, str) else figures
            figure = (loud if 'DRUMS' in has else quiet).replace(' ', '')
            for i, sign in enumerate(figure[bar * STEPS % max(len(figure), 1) :][:STEPS]):
                if sign in STRENGTHS:
                    self.hit(name, start + i, STRENGTHS[sign])
        if {'bass', 'BASS'} & has:
            for step, steps, sign in self.figure_of(song.bass, 'BASS' in has, bar):
                notes = notes_at(step)
                root = (notes[0] - 28) % 12 + 28  # E1 and up
                fifth = notes[2] - notes[0]
                note = {
                    'R': root, 'r': root, '5': root + fifth, '8': root + 12, '3': root + notes[1] - notes[0],
                    '7': root + 10, 'a': (next_root - 28) % 12 + 27, 'b': (next_root - 28) % 12 + 30,
                }[sign]  # fmt: skip
                self.strike(song.bass, note, start + step, steps, 0.75 if sign == 'r' else 1)
        if {'comping', 'COMPING'} & has:
            for step, steps, sign in self.figure_of(song.comping, 'COMPING' in has, bar):
                for i, note in enumerate(near(notes_at(step), 62)):
                    strength = STRENGTHS.get(sign, 0.8) * 0.95
                    self.strike(song.comping, note, start + step, steps, strength, 0.007 * i)
        if song.pad and 'pad' in has:
            for i, (first, notes) in enumerate(chords):
                until = chords[i + 1][0] if i + 1 < len(chords) else STEPS
                for note in near(notes, 60):
                    self.strike(song.pad, note, start + first, until - first, 1.1)
        if song.figure and {'figure', 'FIGURE'} & has:
            for step, steps, sign in self.figure_of(song.figure, 'FIGURE' in has, bar):
                notes = near(notes_at(step), 70)
                index = int(sign)
                self.strike(
                    song.figure, notes[index % len(notes)] + 12 * (index // len(notes)), start + step, steps, 1.05
                )

    def play_tune(self, part_name, bars, start, has, is_hook):
        song = self.song
        notes, length = tune(song, part_name)
        name = song.leads[1 if is_hook else 0]
        voice = Part(name, '', gain=0.95 * song.lead_gain, pan=0.08, room=0.3)
        other = Part(song.leads[0 if is_hook else 1], '', gain=0.5 * song.lead_gain, pan=-0.35, room=0.4)
        for again in range(0, bars, length):
            for step, steps, note in notes:
                if again * STEPS + step >= bars * STEPS:
                    break
                at, accent = start + again * STEPS + step, 1.05 if step % 4 == 0 else 0.9
                self.melody.append((at, steps, note, part_name))
                self.strike(voice, note, at, steps, accent)
                echo = 3 if steps >= 2 else 6  # sixteenths
                self.strike(
                    Part(name, '', gain=0.2 * song.lead_gain, pan=-0.6, room=0.5), note, at + echo, min(steps, 2)
                )
                if 'second' in has:
                    below = [n for n in self.sounding(part_name, again, step) if n < note - 2]
                    self.strike(other, max(below, default=note - 12), at, steps, accent)
                    if again >= length:
                        self.strike(other, note + 12, at, steps, 0.5)

    def sounding(self, part_name, bar, step):
        """All notes of the chord at that moment, in every octave."""
        chords = harmony(self.song, part_name, int(bar + step // STEPS))
        notes = [notes for first, notes in chords if first <= step % STEPS][-1]
        return [note % 12 + 12 * octave for octave in range(3, 8) for note in notes[:3]]

    def improvise(self, part_name, bars, start):
        """Runs along the scale that rest on the chord's notes; each two bars answer those before."""
        song, degree = self.song, 7
        voice = Part(song.leads[1], '', gain=0.9 * song.lead_gain, pan=0.1, room=0.35)
        rhythms = ['x.xx x... x.x. x...', 'x..x ..x. xxxx x...', '..xx x.x. x... ..x.', 'x.x. xx.x x... ....']
        motif = [rhythms[i].replace(' ', '') for i in self.rng.permutation(4)[:2]]
        for bar in range(bars):
            steps = [i for i, sign in enumerate(motif[bar % 2]) if sign == 'x'] + [STEPS]
            for i, until in zip(steps, steps[1:]):
                degree = int(np.clip(degree + self.rng.choice([-2, -1, -1, 1, 1, 2]), 4, 14))
                note = pitch_of(song, degree)
                if i % 8 == 0 or until - i > 2:
                    note = min(self.sounding(part_name, bar, i), key=lambda n: abs(n - note))
                self.strike(voice, note, start + bar * STEPS + i, min(until - i, 4), 1 if i % 4 == 0 else 0.85)

    def play(self):
        start = 0
        form = self.form()
        for number, name in enumerate(form):
            bars, part, layers = SECTIONS[name]
            has = set(layers.split())
            if 'crash' in has:
                self.hit('crash', start, 0.9)
            for bar in range(bars):
                if 'more' in has and bar == bars // 2:
                    self.hit('crash', start + bar * STEPS, 1)
                following = harmony(self.song, part, bar + 1)[0][1][0]
                is_last = bar == bars - 1
                if 'end' in has and is_last:
                    self.finish(part, start + bar * STEPS)
                    break
                self.play_bar(part, bar, start + bar * STEPS, has, following)
                if is_last and {'drums', 'DRUMS'} & has and number + 1 < len(form):
                    self.fill(start + bar * STEPS)
            if 'roll' in has:
                self.roll(start + (bars - 2) * STEPS, 2 * STEPS)
            if 'lead' in has:
                self.play_tune(part, bars, start, has, part == 'hook')
            if 'solo' in has:
                self.improvise(part, bars, start)
            start += bars * STEPS
        return self.mixed()

    def finish(self, part, start):
        """The last chord rings out."""
        notes = harmony(self.song, part, 0)[0][1]
        for played in filter(None, (self.song.comping, self.song.pad)):
            for i, note in enumerate(near(notes, 62)):
                self.strike(played, note, start, STEPS, 0.6, 0.02 * i)
        self.strike(self.song.bass, (notes[0] - 28) % 12 + 28, start, STEPS)
        self.hit(next(name for name in self.song.drums if 'kick' in name), start, 1)
        self.hit('crash', start, 0.7)

    def fill(self, start):
        beats = self.rng.choice(['....x.xx', '..x.xxxx', 'x..x..xx', '....xxx.'])
        for i, sign in enumerate(beats):
            if sign == 'x':
                self.hit(self.song.fills[i * len(self.song.fills) // 8], start + 8 + i, 0.55 + 0.05 * i)

    def roll(self, start, steps):
        """Faster and louder, towards the next section."""
        for i in range(0, steps, 1):
            if i % 4 == 0 or i >= steps // 2 and i % 2 == 0 or i >= steps * 3 // 4:
                self.hit(self.song.fills[0], start + i, 0.2 + 0.5 * i / steps)

    def mixed(self):
        rest = self.dry + walls(self.wet, self.rng)
        if self.song.pumping:
            t = np.arange(int(0.35 * RATE)) / RATE
            dip = (1 - self.song.pumping * np.exp(-t / 0.1) * np.minimum(t / 0.004, 1)).astype(np.float32)
            level = np.ones(self.length, np.float32)
            for at in self.kicks:
                i = int(at * RATE)
                level[i : i + len(dip)] = np.minimum(level[i : i + len(dip)], dip[: self.length - i])
            rest = rest * level
        return (rest + self.punch).T


def walls(sides, rng, seconds=1.7):
    """The echo of a hall, another one for each side."""
    t = np.arange(int(seconds * RATE)) / RATE
    size = 1 << 18
    out = np.zeros_like(sides)
    for side in range(2):
        f = np.fft.rfftfreq(len(t), 1 / RATE) + 1e-9
        shape = 1 / (1 + (250 / f) ** 4) / (1 + (f / 5000) ** 2)
        echo = np.fft.irfft(shape * np.exp(2j * np.pi * rng.random(len(f))), len(t))
        echo *= np.exp(-6.9 * t / seconds) * np.minimum(t / 0.012, 1)
        echo = np.fft.rfft(echo / np.sqrt((echo**2).sum()), size)
        hop = size - len(t)
        for at in range(0, sides.shape[1], hop):
            made = np.fft.irfft(np.fft.rfft(sides[side, at : at + hop], size) * echo, size)[: sides.shape[1] - at]
            out[side, at : at + len(made)] += made
    return out


def mastered(x, loud=-19.5):
    """Evenly loud, without peaks that a small speaker would distort, and faded out."""
    x = x - x.mean(axis=0)
    power = np.sqrt((x**2).mean(axis=1))
    block = power[: len(power) // RATE * RATE].reshape(-1, RATE)
    usual = np.quantile(np.sqrt((block**2).mean(axis=1)), 0.8)
    x = x * 10 ** (loud / 20) / usual
    x = 0.84 * np.tanh(x / 0.84)
    end = np.clip(np.arange(len(x))[::-1] / (1.5 * RATE), 0, 1)[:, None]
    return x * end
