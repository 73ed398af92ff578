"""What the givers and the hero say to each other before a quest, and what they tell him when he comes by.

Marla exaggerates, Theo loves his taxi, Boris lies, nothing impresses Ida, and the ranger makes everything smaller than it
is. A lunch box is stolen in the first minute and found in the last quest; Otto quits wherever he works."""
from typing import NamedTuple

from quests.quest_kit import close_up, dialogue

SPEAKERS = 10  # from a giver's name to the text that names him, the hero and him again
WOMEN = ('Coach', 'Marla', 'Ida')
VOICES = {'woman': (1, 4, 2, 3), 'man': (1, 3, 4, 2), 'hero': (5, 6)}


class Talk(NamedTuple):
    text: int  # pages
    answers: bool = True  # the hero says the second page


# The side from which a picture shows each giver: 1 is his right
SIDES = {'Marla': -1, 'Theo': 1, 'Boris': 1, 'Ida': 1, 'Ranger': 1}
GREETINGS = {  # texts
    'Coach': (70835, 70836, 71370),
    'Marla': (70835, 70836, 70837, 70839, 71370, 71371, 71372, 70380),
    'Theo': (70840, 70841, 70842, 70844, 71373, 71374, 71375, 70381, 71303, 71304, 70336),
    'Boris': (70845, 70846, 70847, 70849, 71376, 71377, 71378, 70382),
    'Ida': (70850, 70851, 70852, 70854, 71379, 71380, 71381, 70383, 70376),
    'Ranger': (70855, 70856, 70857, 70859, 71382, 71383, 71384, 73026, 73027, 73028, 73029),
}
NEWS = {  # what a giver says once after a quest, in the order of the story; the last text comes first
    'Coach': {},
    'Marla': {
        'Tutorial.FirstDrive': (70342, 71311),
        'Use_Ability': (70348,),
        'Use_Ability_Mobile': (70348,),
        'Errands': (71300, 71312, 70330),
        'TargetPractice': (71399, 70332),
        'ProtectionRacket': (71385, 71301, 70333),
        'Monster': (70838,),
        'LunchIsServed': (71389, 71310, 70349),
    },
    'Theo': {'FairFare': (71386, 71302, 70334), 'Monster': (73054,)},
    'Boris': {
        'TailTheVan': (71305, 70337),
        'Repossession': (70338,),
        'Roadblock': (71387, 71306, 70339),
        'Valet': (71307, 70343),
        'Monster': (73053,),
    },
    'Ida': {'Decoy': (70374, 71308, 70344), 'EyeInTheSky': (71388, 70345), 'Monster': (71309,)},
    'Ranger': {'Monster': (70384, 70377, 70858, 70347)},
}
TALKS = {
    'Tutorial.FirstSteps': Talk(70310),
    'Tutorial.FirstFight': Talk(70311, False),
    'Tutorial.FirstDrive': Talk(70312),
    'Errands': Talk(70300),
    'LunchIsServed': Talk(70325),
    'TargetPractice': Talk(70302),
    'ProtectionRacket': Talk(70303),
    'FairFare': Talk(70304),
    'NightShift': Talk(70305, False),
    'StreetRace': Talk(70306, False),
    'TailTheVan': Talk(70307, False),
    'Repossession': Talk(70308),
    'Roadblock': Talk(70309),
    'Valet': Talk(70313, False),
    'Decoy': Talk(70314),
    'EyeInTheSky': Talk(70315),
    'AirMail': Talk(70316),
    'Monster': Talk(70317),
}


def opening(giver, quest):
    """The step with the dialogue, with a clip for each page."""
    talk = TALKS.get(quest.id)
    if not talk:
        return None
    own = 'woman' if giver.id in WOMEN else 'man'
    speakers = [own, 'hero' if talk.answers else own, own]
    clips = [VOICES[speaker][(talk.text + page) % len(VOICES[speaker])] for page, speaker in enumerate(speakers)]
    voices = [f'{"man" if speaker == "hero" else speaker}_line_{clip}' for speaker, clip in zip(speakers, clips)]
    return dialogue(
        talk.text,
        *voices,
        children=close_up(giver.position, giver.yaw, SIDES[giver.id]) if giver.id in SIDES else None,
        **({'dialogHeaderTextID': giver.text + SPEAKERS} if talk.answers else {}),
    )
