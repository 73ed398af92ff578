"""Pulling a rider off his bicycle, motorbike or board."""
from acts import act
from clip_writer import write_family
from clips.rides import PULL

OUTPUT = 'clips'

EVENTS = act(1.1, events=[('OnThrowOutAnimation', 0.03), ('OnThrowOutDriver', 0.6)])['events']
CLIPS = {'pull_off': dict(PULL, events=EVENTS)}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
