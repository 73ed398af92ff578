"""What the arrows of lessons point at on the screen of the hero on foot, as the game's interface finds it."""
TARGETS = {
    'attack': '#game#attack',
    'fly': '#flyButton',
    'first power': '#game#primary',
    'third power': '#game#tertiary',
}
