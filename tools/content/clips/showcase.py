"""The casting poses of the water showcase, with the events that its controller listens to."""
from clip_writer import write_family
from clips.casts import CURLED, SKYWARD, cast

OUTPUT = "clips"

CLIPS = {
    name: cast((0.2, CURLED), (0.5, SKYWARD), (0.9, {}), events=[(f"AnimationCallback_{name}", 0.5)])
    for name in ("CreateWaterBall", "ThrowBall", "WaterBend", "WaterTube")
}
CLIPS["linger"] = cast((1, CURLED), (2, {}), events=[("AnimationCallback_Destroy", 1.9)])

if __name__ == '__main__':
    write_family(__file__, CLIPS)
