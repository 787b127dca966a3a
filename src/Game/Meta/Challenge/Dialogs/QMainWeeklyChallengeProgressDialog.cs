/*
 * Sums up the player's weekend when the dialog starts and turns it into a picture on request.
 * OnStarted reads the challenge record once, fills the labels and keeps the file name, message
 * key, title key and percentage in fields. OnShare later sends those fields along with a snapshot
 * of the dialog, so it relies on OnStarted having run.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>How far the player has come this weekend, as a picture to share.</summary>
public sealed class QMainWeeklyChallengeProgressDialog : QGameDialogBase
{
    const int PictureWidth = 900, PictureHeight = 472;
    const float shareDelay = 1, clickCd = 2;

    /// <summary>One for each gift that has been reached.</summary>
    static readonly string[] Messages =
    [
        "TID_CODE_WEEKLY_CH_STAGE_CLEAR_DESC1", "TID_CODE_WEEKLY_CH_STAGE_CLEAR_DESC2",
        "TID_CODE_WEEKLY_CH_STAGE_CLEAR_DESC3", "TID_CODE_WEEKLY_CH_STAGE_CLEAR_DESC4",
    ];

    public Label title1 = null!, title2 = null!, passed = null!, moveUsed = null!, playerAgainst = null!, totalReward = null!, desc = null!;
    public Node shareRoot = null!, box = null!, fx = null!;
    public Image img = null!;

    string uploadName = "", shareMessage = "", shareTitle = "";
    int shareParam;
    double _shareableAt;

    /// <summary>Celebrates: the last gift has just been opened. Set it before the dialog starts.</summary>
    public bool showFx { get; set; }

    /// <summary>
    /// Replaces the picture shown in the dialog; the snapshot for sharing is taken separately in
    /// OnShare.
    /// </summary>
    public void Init(Picture texture) => img.Picture = texture;

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => showFx = true;

    protected override void OnStarted()
    {
        QUserChallengeData record = Player.challengeData;
        bool isCleared = QChallengeHelper.StagetClear();
        title1.Node.SetActive(!isCleared);
        title2.Node.SetActive(isCleared);
        shareTitle = isCleared ? "TID_UI_WEEKLY_CH_END_TITLE_ALL_CLEAR" : "TID_UI_WEEKLY_CH_END_TITLE_NO_MOVES";

        List<QChallengeNode> stages = [.. QChallengeHelper.GetNodeList().Where(node => node.type == QChallengeNode.NodeType.LEVEL)];
        // A stage counts as won when it lies before the player's position, so the stage the player
        // stands on is not counted.
        int won = stages.Count(stage => stage.position < record.position);
        float part = won / (float)Math.Max(stages.Count, 1);
        // The square keeps the figure low early on and the factor holds it at 99 or less: half of
        // the stages give 0.25 * 99 = 24.75, cut to 24, and all of them give 99.
        shareParam = (int)(part * part * 0.99f * 100);
        // Twelve stages won give 12 / 5 = 2, the third message; from fifteen on the index stays at
        // the last one.
        shareMessage = Messages[Math.Min(won / QChallengeHelper.LV_COUNT_PER_BOX, Messages.Length - 1)];
        uploadName = $"weekly{QLocalizationManager.Instance.CurrentLang}-{record.stepUsed}-{won}-{record.ticketsInChallenge}.jpg";

        QLocalizeLabel.SetText(passed, "TID_CODE_WEEKLY_CHALLENGE_END_DESC1", won);
        QLocalizeLabel.SetText(moveUsed, "TID_CODE_WEEKLY_CHALLENGE_END_DESC2", record.stepUsed);
        QLocalizeLabel.SetText(playerAgainst, "TID_CODE_WEEKLY_CHALLENGE_END_DESC3", shareParam);
        playerAgainst.Node.Parent!.SetActive(shareParam > 0); // its line
        QLocalizeLabel.SetText(desc, shareMessage, shareParam);
        totalReward.Text = $"{record.ticketsInChallenge}";
        fx.SetActive(showFx);
        _shareableAt = World.Time.Total + shareDelay;
    }

    public void OnShare()
    {
        if (World.Time.Total < _shareableAt) return;
        _shareableAt = World.Time.Total + clickCd;
        // The box is hidden just for the snapshot, so that it does not appear in the shared
        // picture.
        box.SetActive(false);
        Picture screenShot = Pictures.Make(uploadName, Snapshot.Take(shareRoot, PictureWidth, PictureHeight, ground: Color.White));
        box.SetActive(true);
        string title = (title2.Node.IsActive ? title2 : title1).Text;
        Send(ShareChallengeProgress.Create(uploadName, screenShot, title, shareTitle, desc.Text, shareMessage, shareParam));
    }
}
