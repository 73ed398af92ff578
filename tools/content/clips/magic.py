"""The hand that holds a beam. The casting poses are in casts.py."""
from acts import waves
from stances import HELD, breathe, upper
from clip_writer import write_family

OUTPUT = 'clips'


CLIPS = {
    'laser': upper(
        waves(
            2,
            HELD
            | dict(
                turn=16,
                twist=14,
                look=-30,
                RightReach=(-0.06, 1.42, 0.66, 1),
                RightPalm=(-90, 0, 78),
                RightElbow=(0.7, -1, 0),
                LeftFist=0.6,
                RightShoulder=(12, 3),
                RightFist=0,
            ),
            breathe,
        )
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
