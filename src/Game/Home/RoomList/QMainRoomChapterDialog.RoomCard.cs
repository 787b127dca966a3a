/*
 * Shows one room as a card and handles the clicks on it. Init works out the state from what the
 * shown home owns, while resourceState follows the reports on the room's download; UpdateUi
 * derives the visible parts from both. Only open rooms ask for reports, which arrive in
 * UpdateChange until StopFollowing ends them. A change of resourceState is passed on to the list,
 * so that the button below the cards agrees with the card.
 */
using GameEvents;

namespace FernWick.Game;

public sealed partial class QMainRoomChapterDialog
{
    public sealed partial class QMainRoomListPanel
    {
        /// <summary>The card of one room: its photo, how far it is furnished, or what it waits for.</summary>
        public sealed class QRoomPanel : QComponentBase
        {
            const float LIGHT_FADE_IN_OUT_INTERVAL = 0.3f;

            /// <summary>A locked room has no medal. Its sentence takes that room, to be read on the small cards, too.</summary>
            const float WORDS_WIDTH = 360, LOCKED_WORDS_WIDTH = 548;

            public enum State { locked, unlocked, decorated, comingSoon }
            public enum ResourceState { undownloaded, downloading, downloaded }

            /// <summary>
            /// _owned is null unless the shown home has unlocked the room. The other is looked up
            /// only for a locked card and holds the room that has to come first, or null if that
            /// one isn't unlocked either.
            /// </summary>
            QRoomData? _owned, prevUnlockRoomData;
            Action<int>? resourceStateChanged;

            public Node node = null!, badge = null!, words = null!, medal = null!, background = null!, higher = null!;
            public Image photo = null!, icon = null!;
            public Label title = null!, lock_text = null!, locked = null!, furnished = null!;
            public ProgressBar furnishedBar = null!, progress_download = null!;
            public Node normal = null!, comingsoon = null!, downloading = null!, undownload = null!;
            public Node lock_tips = null!, new_room_hint = null!, event_room_hint = null!;
            public Node unlocked_light = null!, decorated_light = null!;
            public IntroMarks[] introMarks = [];

            /// <summary>Null for the "coming soon" card.</summary>
            public QTableRoom.Entry? roomEntry { get; private set; }
            public State state { get; private set; }
            /// <summary>
            /// Cards that follow no download, the locked and "coming soon" ones, stay at this
            /// value, so it says something about a room only together with IsOpen.
            /// </summary>
            public ResourceState resourceState { get; private set; } = ResourceState.downloaded;

            public bool isComingSoon => state == State.comingSoon;
            public bool isLocked => state == State.locked;
            public bool isDecorated => state == State.decorated;
            public bool IsOpen => state is State.unlocked or State.decorated;
            public bool isUndownloaded => resourceState == ResourceState.undownloaded;
            public bool isDownloading => resourceState == ResourceState.downloading;
            public bool isDownloaded => resourceState == ResourceState.downloaded;

            /// <summary>What opens the room; in a friend's home that is their own affair.</summary>
            string LockedText => !Dialog.isInQuillmoor ? "TID_UI_FRIEND_ROOM_LOCKED"
                : roomEntry?.Type == "event" ? "TID_CODE_CHALLENGE_ROOMLIST_LOCKED"
                : "TID_CODE_ROOM_LOCKED";

            QMainRoomListPanel List => Node.GetAbove<QMainRoomListPanel>()!;
            QMainRoomChapterDialog Dialog => List.mainRoomChapterDialog;

            /// <summary>True when only the player's level keeps the room locked.</summary>
            bool isLockLevel => Dialog.isInQuillmoor && prevUnlockRoomData is { IsBeautyEnoughAndNotLevelEnough: true };

            /// <summary>
            /// The fields are set before ShowRoom and UpdateUi read them. Following starts last,
            /// because a report may change the state and redraw the card at once.
            /// </summary>
            public void Init(QTableRoom.Entry? row, Action<int> onResourceStateChanged)
            {
                // A card that had a room before must drop that room's reports, or they would be
                // shown for the new one.
                if (roomEntry is not null) StopFollowing();
                roomEntry = row;
                resourceStateChanged = onResourceStateChanged;
                _owned = Dialog.ownedHouses.getUnlockedRoom(row);
                // The order matters: without a row there is nothing to own, and only an owned room
                // can be asked whether it is decorated.
                state = row is null ? State.comingSoon
                    : _owned is null ? State.locked
                    : _owned.decorated ? State.decorated : State.unlocked;
                if (isLocked)
                    prevUnlockRoomData = Dialog.ownedHouses.getUnlockedRoom(QGameTableTools.GetUnlockSelfRoomEntry(row!.Id));

                badge.SetActive(row is not null);
                photo.Node.SetActive(row is not null);
                QLocalizeLabel.SetText(title, row?.Title ?? "TID_UI_SECRET_ROOM");
                if (row is not null) ShowRoom(row);
                UpdateUi();
                // UpdateChange is handed over as a method, not wrapped in a lambda, so that
                // StopFollowing can name the same receiver again.
                if (IsOpen) Send(InitRoomDownloadState.Create(row, status => ChangeResourceState(StateOf(status)), UpdateChange));
            }

            void ShowRoom(QTableRoom.Entry row)
            {
                photo.SetPicture(_owned is null ? row.BackgroundLocked : row.BackgroundUnlock);
                icon.SetPicture(_owned is null ? row.IconLocked : IconOf(row, _owned));
                // What follows reads the player's furniture, which a locked room doesn't have.
                if (_owned is null) return;
                IntroMarks.Put(introMarks, $"{row.Id}", node, Node);
                int done = _owned.furnitureGroups.Count(group => group.isFurnished), all = _owned.furnitureGroups.Count;
                // Three of eight groups give 0.375 and the text "3 / 8". A room without groups
                // divides by 1 and shows an empty bar instead of failing to give a number.
                furnishedBar.Value = (float)done / Math.Max(all, 1);
                furnished.Text = $"{done} / {all}";
            }

            /// <summary>The style that the player has chosen for the room's main piece, else what stands for the room.</summary>
            static string IconOf(QTableRoom.Entry row, QRoomData owned)
            {
                // No such group, or no choice in it, counts as 0, and a negative choice is raised
                // to 0 in the next line. A choice of 2 takes _Icon[2]; if that is beyond the end
                // or an empty setting, _Icon[0] is used, so the row needs at least one icon.
                int chosen = owned.getFurnitureGroup(row.IconFurnitureGroup)?.selectShowId ?? 0;
                string? picture = row._Icon.ElementAtOrDefault(Math.Max(chosen, 0));
                return (GameUtils.IsConfigStringNull(picture) ? row._Icon[0] : picture) ?? "";
            }

            /// <summary>
            /// Sets each part from the current state and can be called again at any time. An open
            /// room shows just one of normal, downloading and undownload; other cards show none of
            /// them.
            /// </summary>
            void UpdateUi()
            {
                background.SetActive(!isDecorated);
                higher.SetActive(isDecorated);
                medal.SetActive(isDecorated);
                comingsoon.SetActive(isComingSoon);
                normal.SetActive(IsOpen && isDownloaded);
                downloading.SetActive(IsOpen && isDownloading);
                undownload.SetActive(IsOpen && isUndownloaded);
                event_room_hint.SetActive(IsOpen && roomEntry!.Type == "event");
                locked.Node.SetActive(isLocked && !isLockLevel);
                // Reads whether the locked sentence is showing, so it has to come after the line
                // that switches it. A card locked only by level shows lock_tips instead and keeps
                // the narrower width.
                words.SizeDelta = words.SizeDelta with { X = locked.Node.IsActive ? LOCKED_WORDS_WIDTH : WORDS_WIDTH };
                QLocalizeLabel.SetText(locked, LockedText);
                lock_tips.SetActive(isLockLevel);
                // The level needed is stored with the room before this one, not in this card's own
                // row.
                if (isLockLevel) QLocalizeLabel.SetText(lock_text, "TID_CODE_NEXT_ROOM_LEVEL", prevUnlockRoomData!.entry!.LevelNextRoom);

                // New rooms are hinted at only in the player's own home; on a visit the answer is
                // null and the hint stays hidden.
                var hint = Dialog.isInQuillmoor ? Ask<QGameHomeLogic.NewRoomHint>(QGH_CheckNewRoomHint.Create) : null;
                new_room_hint.SetActive(hint?.shouldShowHintInRoomListDialog() == true
                    && hint.getNewRoomIdInRoomListDialog() == roomEntry?.Id);
            }

            /// <summary>The room in the middle is likely to be entered, so its pictures begin to load.</summary>
            public void PreparePictures()
            {
                if (_owned is not null && isDownloaded) RoomArt.Prepare(_owned);
            }

            public void SetScale(float scale) => node.Scale = new(scale);
            public void ShowLight() => FadeLight(1);
            public void HideLight() => FadeLight(0);

            void FadeLight(float alpha)
            {
                if (GetLight() is not { } light) return;
                // Finishes a fade that is still running, so that a card passed quickly doesn't
                // have two fades pulling at the same light.
                light.KillTweens(complete: true);
                light.FadeTo(alpha, LIGHT_FADE_IN_OUT_INTERVAL);
            }

            Node? GetLight() => state switch { State.decorated => decorated_light, State.unlocked => unlocked_light, _ => null };

            /// <summary>
            /// Reached from the card and from the list's button, which passes the click to the
            /// current card. A card at the side only travels to the middle, and a further click
            /// acts on it. The missing row is ruled out before the cases that need one. While the
            /// room is downloading, a click on the middle card does nothing.
            /// </summary>
            public void OnClicked()
            {
                if (List.currentRoom != this)
                {
                    List.SnapToRoom(List._rooms.IndexOf(this));
                    QUIManager.Instance.GuardLastClick(); // the next card moves there
                }
                else if (roomEntry is null) Refuse("TID_CODE_NEW_ROOM_IS_COMING_SOON");
                else if (isLockLevel) Send(ShowLockLevelTip.Create(prevUnlockRoomData!, roomEntry));
                else if (!IsOpen) Refuse(LockedText);
                else if (isDownloaded) Dialog.EnterRoom(roomEntry);
                else if (isUndownloaded) Send(DownloadRoom.Create(roomEntry, OnDownloadAsked));
            }

            // ---- the room's download

            protected override void OnDestroyed() => StopFollowing();

            /// <summary>
            /// Also sent for cards that never followed a download, since destroying a card doesn't
            /// check its state.
            /// </summary>
            void StopFollowing() => Send(ForgetRoomUpdater.Create(UpdateChange));

            /// <summary>
            /// Only the two named statuses hold a room back; the rest, BundleUnuse among them,
            /// count as downloaded. UpdateChange deals with None itself and doesn't ask here.
            /// </summary>
            static ResourceState StateOf(QResourceStatus status) => status switch
            {
                QResourceStatus.DownloadWait => ResourceState.undownloaded,
                QResourceStatus.Downloading => ResourceState.downloading,
                _ => ResourceState.downloaded,
            };

            /// <summary>A queued download that the player has asked for is first in the queue, and so shows as running.</summary>
            void OnDownloadAsked(QResourceStatus status) =>
                ChangeResourceState(status == QResourceStatus.DownloadWait ? ResourceState.downloading : StateOf(status));

            /// <summary>
            /// Shows the download's progress; a report may still come after the card is destroyed. "None" means a failed download, which
            /// may be retried.
            /// </summary>
            void UpdateChange(QResourceStatus status, float progress)
            {
                if (!IsAlive) return;
                switch (status)
                {
                    case QResourceStatus.None:
                        // Logged before the reset, so that the log tells how far the download had
                        // come.
                        Log.Info($"UpdateChange download error fillAmount:{progress_download.Value}");
                        progress_download.Value = 0;
                        break;
                    case QResourceStatus.Downloading:
                        progress_download.Value = progress;
                        // A download may start without a click on this card, and its first
                        // progress report then moves the card on. A card already shown as
                        // downloaded is not pulled back.
                        if (isUndownloaded) ChangeResourceState(ResourceState.downloading);
                        break;
                    case QResourceStatus.DownloadWait or QResourceStatus.BundleUnuse:
                        ChangeResourceState(StateOf(status));
                        break;
                }
            }

            /// <summary>
            /// Needs a room, which holds because only open cards follow or ask for a download. A
            /// repeated state is logged but redraws nothing.
            /// </summary>
            void ChangeResourceState(ResourceState next)
            {
                Log.Info($"ChangeState roomId:{roomEntry!.Id} lastState: {resourceState} curState:{next}");
                if (next == resourceState) return;
                resourceState = next;
                UpdateUi();
                Log.Info("ChangeState UpdateUi");
                // Comes last, because the list's button reads resourceState from this card when it
                // is told.
                resourceStateChanged?.Invoke(roomEntry.Id);
            }
        }
    }
}
