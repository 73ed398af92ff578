"""What the givers and the hero say to each other before a quest, and who has the last word.

Marla exaggerates, Theo loves his taxi, Boris lies, nothing impresses Ida, and the ranger makes everything smaller than it
is. A lunch box is stolen in the first minute and found in the last quest; Otto quits wherever he works."""
from typing import NamedTuple

from quests.quest_kit import dialogue, face_to_face

GIANT = 70207
SPEAKERS = 10  # from a giver's name to the text that names him, the hero and him again
WOMEN = ('Coach', 'Marla', 'Ida')
VOICES = {'woman': (1, 4, 2, 3), 'man': (1, 3, 4, 2), 'hero': (5, 6)}


class Talk(NamedTuple):
    text: int  # pages
    answers: bool = True  # the hero says the second page
    last: int = 0  # text: the last words, on the result's screen
    last_speaker: int = 0  # text: a name, if it is not the giver's
    lost: int = 0  # text: what the giver says when it is lost


# The side from which a picture shows each giver and the hero: 1 is the giver's right
SIDES = {'Marla': -1, 'Theo': 1, 'Boris': 1, 'Ida': 1, 'Ranger': 1}
GREETINGS = {'Marla': 70835, 'Theo': 70840, 'Boris': 70845, 'Ida': 70850, 'Ranger': 70855}  # the first of three texts
MORE_GREETINGS = {'Marla': 71370, 'Theo': 71373, 'Boris': 71376, 'Ida': 71379, 'Ranger': 71382}  # the same
ALARMS = {'Marla': 70839, 'Theo': 70844, 'Boris': 70849, 'Ida': 70854, 'Ranger': 70859}  # when a power strikes close by
ABOUT_BOSSES = {'Ranger': [73026, 73027, 73028]}
AGAIN = {'Marla': 70380, 'Theo': 70381, 'Boris': 70382, 'Ida': 70383, 'Ranger': 70384}  # of a quest that he has done
NEWS = {  # what a giver says once after a quest, in the order of the story
    'Marla': {'Errands': 71300, 'ProtectionRacket': 71301, 'Monster': 70838, 'LunchIsServed': 71310},
    'Theo': {'FairFare': 71302, 'NightShift': 71303, 'StreetRace': 71304, 'Monster': 73054},
    'Boris': {'TailTheVan': 71305, 'Roadblock': 71306, 'Valet': 71307, 'Monster': 73053},
    'Ida': {'Decoy': 71308, 'Monster': 71309},
    'Ranger': {'Monster': 70858},
}
TALKS = {
    'Tutorial.FirstSteps': Talk(70310, last=70340),
    'Tutorial.FirstFight': Talk(70311, False, last=70341, last_speaker=GIANT),
    'Tutorial.FirstDrive': Talk(70312, last=70342),
    'Use_Ability': Talk(0, last=70348),
    'Use_Ability_Mobile': Talk(0, last=70348),
    'Errands': Talk(70300, last=70330, lost=70360),
    'LunchIsServed': Talk(70325, last=70349),
    'TargetPractice': Talk(70302, last=70332),
    'ProtectionRacket': Talk(70303, last=70333, lost=70363),
    'FairFare': Talk(70304, last=70334, lost=70364),
    'NightShift': Talk(70305, False, last=70335, lost=70365),
    'StreetRace': Talk(70306, False, last=70336, lost=70366),
    'TailTheVan': Talk(70307, False, last=70337, lost=70367),
    'Repossession': Talk(70308, last=70338, lost=70368),
    'Roadblock': Talk(70309, last=70339, lost=70369),
    'Valet': Talk(70313, False, last=70343, lost=70373),
    'Decoy': Talk(70314, last=70344, lost=70374),
    'EyeInTheSky': Talk(70315, last=70345, lost=70375),
    'AirMail': Talk(70316, last=70346, lost=70376),
    'Monster': Talk(70317, last=70347, lost=70377),
}


def opening(giver, quest):
    """The step with the dialogue, with a clip for each page."""
    talk = TALKS[quest.id]
    if not talk.text:
        return None
    own = 'woman' if giver.id in WOMEN else 'man'
    speakers = [own, 'hero' if talk.answers else own, own]
    clips = [VOICES[speaker][(talk.text + page) % len(VOICES[speaker])] for page, speaker in enumerate(speakers)]
    voices = [f'{"man" if speaker == "hero" else speaker}_line_{clip}' for speaker, clip in zip(speakers, clips)]
    return dialogue(
        talk.text,
        *voices,
        children=face_to_face(giver.position, giver.yaw, SIDES[giver.id]) if giver.id in SIDES else None,
        **({'dialogHeaderTextID': giver.text + SPEAKERS} if talk.answers else {}),
    )
