/*
 * Tells the map why the position changed, which decides the animation.
 */
namespace FernWick.Game;

public enum QChallengeChangePositionReason { NONE, INIT, LEVEL_FINISH, GIFT_OPEN, RESET }
