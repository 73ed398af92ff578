"""Wingsuit flight. The lean of the hips is the pitch of the wing, so it decides the angle of attack."""
from acts import both, fly, waves
from clip_writer import write_family

OUTPUT = 'clips'


def wing(lean, sweep):
    """Arms and legs spread; `sweep` is the arms' angle away from the body."""
    height = 1 + (lean - 90) / 100
    limbs = both(Foot=(0.3, height, -0.9), Sole=(-150, 10, 0), Arm=(0, sweep, 0, 8, 0), Fist=0.1)
    return dict(hips=(0, 1.0, 0), lean=lean, bend=-6, nod=-45, **limbs)


CLIPS = {
    'dive': waves(2, wing(115, 25), fly),
    'cruise': waves(2, wing(95, 60), fly),
    'flare': waves(2, wing(70, 85), fly),
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
