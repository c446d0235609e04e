/**
 * The pictorial signs of the game's texts. They come with the game as one small font, so that every system
 * shows the same sharp sign in the colour of the text around it.
 */
export const SIGNS =
  '⏳☀☁★☠⚔⚖⚙⚠⚡⛏⛓⛔✉✊✓✕✖✦❤⬆⭐🌀🌋🌌🌐🌱🌾🍽🎁🎖🎥🎯🎲🏆🏗🏛🏠👥💀💎💤💥💨💰💱📍📡📦' +
  '🔇🔊🔒🔥🔧🔨🔬🕊🕰🗿😠🙂🚀🚚🚪🚶🛠🛡🛰🛸🤝🥀🪐🪨🪶';
