namespace FernWick.Game;

public partial class QIntroManager : Singleton<QIntroManager>
{
    /// <summary>
    /// The lessons of the tutorial. Below 1000 lessons on the home screen, from 1000 those that lead into one of them, from 2000
    /// lessons of a level, from 5000 those of the weekly challenge.
    /// </summary>
    public enum Group
    {
        None = 0,
        IntroFirstSofaBuy,
        IntroFirstSofaSet,
        IntroFirstWallBuy,
        IntroFirstWallSet,
        IntroFourthRematch,
        IntroSecondFloor,
        IntroThirdGotoMatchDeprecated,
        IntroTakePhotoNextUnnecessary,
        IntroTakePhotoBeforeFifth,
        IntroSixthChangeRoom,
        IntroFifthFurnitureBeauty1,
        IntroFifthFurnitureBeauty2,
        IntroFifthFurnitureBeauty3,
        IntroSixthChangeRoomBefore,
        IntroFirstSofaSetUnnecessary,
        IntroFirstWallSetUnnecessary,

        IntroSecondFloorTrigger = 1000,
        IntroThirdGotoMatchTriggerDeprecated,
        IntroFirstSofaSetTrigger,
        IntroFirstWallSetTrigger,
        IntroFirstSofaBuyTrigger,
        IntroFirstWallBuyTrigger,
        IntroFirstSofaSetPreTrigger,
        IntroFirstWallSetPreTrigger,
        IntroFirstSofaSetUnnecessaryDeprecated,
        IntroFirstWallSetUnnecessaryDeprecated,
        IntroTakePhotoNextTrigger,
        IntroTakePhotoBreakTrigger,
        IntroFifthFurnitureBeauty1Trigger,
        IntroFifthFurnitureBeauty2Trigger,
        IntroFifthFurnitureBeauty3Trigger,

        IntroLevel1 = 2000, IntroLevel2, IntroLevel3, IntroLevel4, IntroLevel5, IntroLevel6, IntroLevel7, IntroLevel8, IntroLevel9,
        IntroLevel10, IntroLevel11, IntroLevel13, IntroLevel14, IntroLevel16, IntroLevel18, IntroLevel21, IntroLevel23,
        IntroLevel25, IntroLevel27, IntroLevel29, IntroLevel35, IntroLevel45, IntroLevel55, IntroLevel66, IntroLevel78,
        IntroLevel91, IntroLevel106, IntroLevel121, IntroLevel137, IntroLevel154, IntroLevel171, IntroLevel188, IntroLevel208,
        IntroLevel236, IntroLevel272, IntroLevel312, IntroLevel357, IntroLevel407, IntroLevel472,
        IntroLevel41, IntroLevel46, IntroLevel48, // last, because records hold the numbers

        IntroSeventhWeeklyChBegin = 5000,
        IntroEighthWeeklyChChangeRoom,
    }

    /// <summary>What a step of the tutorial can wait for.</summary>
    public enum Trigger
    {
        None, StepFinished, DialogPush, DialogPopFinish, RoomLoaded, MainDecorationSelectOpened, BridgeTriggered, GamePageEntered,
        PhotoButtonShown, BoosterItemExpanded, HomeAnimDone, FurnitureUpdated, BeautyValueAchieved, GroupFinished, PropAnimDone,
        NewRoomUnlockUIClosed,
    }
}
