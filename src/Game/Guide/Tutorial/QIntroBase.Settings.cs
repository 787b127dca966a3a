namespace FernWick.Game;

// What a template can say about a step. content/Prefabs/Intro/README.md tells how they work together.
public partial class QIntroBase
{
    public enum GuideTheme { WHITE_AVATAR, WHITE, WHITE_SMALL, NONE }
    public enum GuideSide { LEFT, RIGHT }
    public enum HandAnim { Point, MoveUpDown, MoveLeft, MoveRight, MoveUp, MoveDown, DoubleTap }
    public enum ChallengState { ANY, OPEN, CLOSE }

    /// <summary>Markers on the screens and other steps know it by this name.</summary>
    public string stepName = "";

    // ---- box and hand

    public GuideTheme theme;
    public string msgTID = "";
    public bool tapToContinue;

    /// <summary>In parts of the screen, from its middle.</summary>
    public Vector2 guidePosition;
    public Vector2 guidePivot = new(0.5f);
    public GuideSide guideSide;
    public bool showArrow;
    public float arrowOffsetX;
    public bool showHand = true;

    /// <summary>The hand's offset from the middle of the highlighted area.</summary>
    public Vector2 handPosition;
    public float handRotation;
    public HandAnim handAnim;
    public Color maskColor = Color.Black.WithAlpha(0.5f);

    // ---- what may be touched

    public bool blockTouch = true;
    public bool touchableEqualToHighlight, needIntroButton, findHighlightIncludeInActive;

    /// <summary>The highlighted cells, and the only ones that a drag may use. Null allows every drag, an empty list none.</summary>
    public List<CellArea>? coords;
    public List<CellArea>? inclickableCoords;
    public bool allowDrag = true, allowTap = true, allowDoubleTap = true, allowSlide = true;

    // ---- flow

    /// <summary>A final step ends its group; a save step marks it as passed while it goes on.</summary>
    public bool canRepeat, finalStep, saveStep, finishImmediately;

    /// <summary>The group to hand over to, one frame after executing.</summary>
    public string nextFteName = "";

    /// <summary>The furniture group that the next lesson asks to buy, and the lesson for whoever lacks the coins for it.</summary>
    public int nextFtePurchase;
    public string nextFteNameWithoutCoins = "";
    public bool closeAllDialogWhenIsFirst = true;

    // ---- conditions; what is empty or 0 asks nothing

    public string conditionStepFinish = "", topDialogName = "", passedStory = "", boosterOwned = "";
    public int progressLevel, passedStoryOption, beautyValue;
    public List<string> ftePassedOr = [], fteNotPassed = [];
    public bool inChallengeM3;
    public ChallengState challengeState;

    // ---- what it waits for; without any of these, anything

    public bool dialogPush, dialogPushBegin, dialogClosed, stepFinish, roomDialogLoaded, mainDecorationSelectOpened, bridgeTriggered;
    public bool gamePageEntered, photoButtonShown, boosterItemExpanded, homeAnimDone, furnitureUpdated, groupFinished;
    public bool beautyValueAchieved, propAnimDone, newRoomUnlockUIClosed;

    /// <summary>Which dialog, step, page, group, beauty, item or room.</summary>
    public string param = "";

    // ---- what ends it, besides its button or a tap

    public bool dialogPushed, photoButtonHasShown, mainDecorationAnimDone, propFlyAnimDone;
    public bool matchedAnimDone, swapFinish, enterWaitForInputState, enterWaitForInputStateAfterOneMatch;

    /// <summary>After the move the board takes no input, or the mask goes, until the step ends.</summary>
    public bool blockEraseAfterMatch, matchedAnimDoneToClearHL;
}
