"""Gems on the roofs, for whoever climbs and flies: each is found once, and thirteen buy the roadster."""
import fx

OUTPUT = 'world'
ROOFS = [
    (326, 36.3, 258),  # of the first lesson
    (192, 30.7, 284),
    (212, 36.5, 284),
    (252, 30.3, 268),
    (262, 33.4, 252),
    (276, 36.5, 372),
    (284, 33.4, 404),
    (286, 37.5, 268),
    (312, 53.5, 272),
    (322, 53.5, 372),
    (328, 120.1, 328),
    (328, 45.3, 408),
    (344, 36.3, 268),
    (372, 45.3, 328),
    (388, 36.3, 348),
    (404, 33.4, 252),
    (392, 36.5, 404),
    (634, 46.8, 160),
    (752, 46.8, 162),
    (664, 73.6, 602),
    (712, 101.6, 730),
    (734, 66.6, 580),
    (778, 126.1, 768),
    (792, 87.6, 620),
    (800, 153.1, 702),
    (836, 112.1, 606),
    (850, 108.6, 812),
    (888, 91.1, 798),
    (942, 80.6, 616),
]


if __name__ == '__main__':
    gem = fx.template('pickups/gem')
    gems = [
        fx.node(f'gem{i}', {'OneTimeDonationItem': {'m_ID': f'gem.{i}'}}, base=gem, at=at)
        for i, at in enumerate(ROOFS, 1)
    ]
    changes = {'director': {'children': fx.children(*gems)}}
    fx.write('scenes/SmallCity (Simple).scene.json.d/gems.json', '', {'objects': {'scene': {'changes': changes}}})
