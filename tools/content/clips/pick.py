"""A miner's stroke with the pick."""
from clip_writer import write_family
from clips.melee import SWINGS, swing

OUTPUT = 'clips'


CLIPS = {'strike': dict(swing(SWINGS['overhead'], 'two', 1.2, 0), events=[('OnPickConnect', 0.7)])}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
