"""The animator of a boss from its list of special attacks, and the rules by which it chooses them."""
import fx
from bosses.bodies import MELEE_HIT, MELEE_SECONDS

MELEE_SPEED = 0.6  # one sees a blow coming

FLAGS = ('IsDead', 'Attack', 'Roar', 'Magic', 'Charge', 'MagicCasting', 'TailAttack')


def rule(kind, **fields):
    return {'type': kind + 'Condition', **fields}


def negated(condition):
    return condition | {'Not': True}


def any_of(*conditions):
    return {'type': 'Or', 'conditions': list(conditions)}


def cooldown(seconds):
    return rule('Cooldown', CooldownTime=seconds)


def within(metres, kind='Distance'):
    return rule(kind, mode='LesserOrEqual', Distance=metres)


def beyond(metres, kind='Distance'):
    return rule(kind, mode='HigherOrEqual', Distance=metres)


def hit(least, most, blow):
    return {'damageType': 'Punch', 'areaDamage': blow, 'DamageMin': least, 'DamageMax': most}


def special(name, flag, behaviour, when, forced=(), priority=0, wait=1, wind_up=1, clip=None, also=(), **fields):
    """`when` must hold for it to be chosen at all; with `forced` too it does not wait for its turn."""
    tree = lambda conditions: {'type': 'And', 'name': name, 'conditions': list(conditions)}
    rules = {'AttackConditions': tree(when), 'ForceCheckPriority': priority, 'WaitAfterDelay': wait}
    if forced:
        rules['ForceCheckWhen'] = tree(forced)
    return dict(
        name=name, flag=flag, wind_up=wind_up, clip=clip, behaviours=[{'type': behaviour, **rules, **fields}, *also]
    )


def magic(name, kind, when, **more):
    return special(name, 'Magic', 'BossMagicBehaviour', when, clip='magic', MagicType=kind, **more)


def power(name, ability, where, when, count=1, **more):
    """Every instance is cast at once; the boss then holds the pose for about a second."""
    cast = dict(AbilityId=ability, AbilityActivationPosition=where, CastCount=count, FireRate=0.9 / count)
    return magic(name, 'Ability', when, **{'Spread': 0, 'PredictTargetPosition': False, **cast, **more})


def charge(name, when, clip='charge', **more):
    return special(name, 'Charge', 'BossChargeBehaviuor', when, clip=clip, **more)


def tails(name, when, **more):
    return special(name, 'TailAttack', 'BossTailsAttackBehaviour', when, clip='idle', wind_up=0, **more)


def animator(name, walk_share, melee, specials, tail_count=0):
    clip = lambda which, **more: {'clip': f'Assets/bosses/meshes/{name}.glb#{which}', **more}
    way = lambda to, *when, **more: {'to': to, 'when': list(when), 'seconds': 0.2, **more}

    def state(name, motion, ways=(), *behaviours):
        return {'name': name, 'motion': motion, 'transitions': list(ways), 'behaviours': list(behaviours)}

    roar = {'type': 'BossRoarBehaviour', 'roarTime': 0.5}
    states = [state('Roar', clip('roar'), [way('Grounded', exitTime=0.95)], roar), state('Dead', clip('die'))]
    starts = [way('Roar', 'Roar')]
    for number, attack in enumerate(specials):
        first, flag = attack['name'], attack['flag']
        attack['behaviours'][0]['Id'] = number
        states.append(state(first, clip(attack['clip']), [way('Grounded', '!' + flag)], *attack['behaviours']))
        if attack['wind_up']:
            casting = {'type': 'BossMagicCastingBehaviour', 'Id': number, 'CastingTime': attack['wind_up']}
            ways = [way('Grounded', '!' + flag), way(first, '!MagicCasting', seconds=0.12, exitTime=0.5)]
            first += 'WindUp'
            states.append(state(first, clip('cast'), ways, casting))
        starts.append(way(first, flag, f'AnimID == {number}'))
    for number, blow in enumerate(melee):
        seconds = MELEE_SECONDS * MELEE_HIT / MELEE_SPEED
        timing = {'type': 'BossAttackBehaviour', 'id': number, 'attackTime': seconds, 'hitType': blow}
        attack = state(f'Attack{number}', clip(f'attack{number}'), [way('Grounded', exitTime=0.9)], timing)
        states.append(attack | {'speed': MELEE_SPEED})
        starts.append(way(f'Attack{number}', 'Attack', f'AnimID == {number}', seconds=0.1))
    gaits = {'parameter': 'Speed', 'children': [clip('idle'), clip('walk', x=walk_share), clip('run', x=1)]}
    grounded = state('Grounded', gaits, starts) | {'flow': 0.25}
    layers = [
        {'name': 'Base Layer', 'machine': {'transitions': [way('Dead', 'IsDead')], 'states': [grounded, *states]}}
    ]
    mouth = [
        state('Gape', clip('gape'), [way('Chew', 'Attack')]),
        state('Chew', clip('chew'), [way('Gape', exitTime=1)]),
    ]
    layers += [
        {'name': f'Mouth{n}', 'weight': 0, 'bones': ['Head'], 'machine': {'states': mouth}} for n in range(tail_count)
    ]
    parameters = [
        {'name': 'Speed'},
        {'name': 'AnimID', 'kind': 'Integer'},
        *[{'name': flag, 'kind': 'Bool'} for flag in FLAGS],
    ]
    return fx.write(
        f'bosses/{name}.animator.json', '', {'type': 'AnimatorController', 'parameters': parameters, 'layers': layers}
    )
