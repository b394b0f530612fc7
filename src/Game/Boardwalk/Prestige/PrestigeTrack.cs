using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Prestige;

/// <summary>The rewards of one board, from its first house to its chest. A press on a reward explains it.</summary>
internal sealed class PrestigeTrack : Frame
{
    private const float WIDTH = 1040;

    /// <summary>The least distance between two rewards, so that they don't overlap.</summary>
    private const float LEAST_STEP = 128;

    private readonly int m_Whole;
    private readonly ItemInfo m_FromLeft = new(), m_FromRight = new(leansLeft: true);

    /// <param name="done">How many houses the player has built on this board.</param>
    /// <param name="isReady">Whether the player can claim the board's chest now.</param>
    public PrestigeTrack(IReadOnlyList<BoardMark> marks, int done, int whole, bool isReady) : base("ui/frame_felt")
    {
        (m_Whole, Size, Y) = (whole, new Vector2(1180, 250), -96);
        var bar = new ProgressBar(WIDTH, 47) { FillPicture = "ui/progress_fill_fern", Y = -56, ShowsText = false };
        bar.SetProgress(done, whole);
        Add(bar);
        for (var i = 0; i < marks.Count; i++)
        {
            var (x, isChest) = (PlaceOf(marks[i]), marks[i].Upgrades == whole);
            // The player can still claim the chest of a board that they have just finished. All other rewards are theirs once reached.
            var isOwned = done >= marks[i].Upgrades && !(isChest && isReady);
            var aside = (LEAST_STEP - (i + 1 < marks.Count ? PlaceOf(marks[i + 1]) - x : LEAST_STEP)) / 2;
            var asideBefore = (LEAST_STEP - (i > 0 ? x - PlaceOf(marks[i - 1]) : LEAST_STEP)) / 2;
            if (isChest && isReady) Add(new Image("fx/glow", 300) { Position = new Vector2(x, 52), Light = true, Tint = "#FFC65A" });
            Add(new RewardMark(marks[i], isChest, isOwned, Explain)
            { X = x - Math.Max(0, aside) + Math.Max(0, asideBefore) });
            Add(new Image(isOwned ? "board/mark_on" : "board/mark_off", 58) { Position = new Vector2(x, -56) });
            Add(new Label(marks[i].Upgrades.ToString(CultureInfo.InvariantCulture), TextLook.Light, 22) { Position = new Vector2(x, -98) });
        }
        Add(m_FromLeft);
        Add(m_FromRight);

        float PlaceOf(BoardMark mark) => -WIDTH / 2 + WIDTH * mark.Upgrades / Math.Max(1, whole);
    }

    private void Explain(BoardMark mark, Vector2 place)
    {
        var balloon = place.X > 0 ? m_FromRight : m_FromLeft;
        balloon.Position = place + new Vector2(0, 40);
        if (mark.Upgrades == m_Whole && ItemManager.Instance.GetItemData(mark.Prize.Value) is { } chest && ItemInfo.HasSomethingToTell(chest))
            balloon.Show(chest);
        else balloon.Show(
            RewardType.Of(mark.Prize).Name, new Label(Text.Key("UPGRADE_STREETS_X_TIMES_RECEIVE_REWARD", ("AMOUNT", $"{mark.Upgrades}")), TextLook.Read, 26)
            {
                Size = new Vector2(420, 0),
                Wraps = true,
                LineHeight = 1.3f,
            });
    }

    private sealed class RewardMark : Pressable
    {
        private readonly BoardMark m_Mark;
        private readonly Action<BoardMark, Vector2> m_Explain;

        public RewardMark(BoardMark mark, bool isChest, bool isOwned, Action<BoardMark, Vector2> explain)
        {
            (m_Mark, m_Explain, Name, Size, Y) = (mark, explain, $"Mark{mark.Upgrades}", new Vector2(isChest ? 130 : 84), isChest ? 52 : 38);
            Alpha = isOwned ? 0.5f : 1;
            Add(new Image(RewardType.Of(mark.Prize).Picture) { Size = Size });
            if (mark.Prize.Amount > 1) Add(new Label($"{mark.Prize.Amount}×", TextLook.Light, 26) { Position = new Vector2(38, -32) });
        }

        protected override void OnPress() => m_Explain(m_Mark, Position);
        protected override void OnMoved() => Scale = new Vector2(1 - 0.04f * Down);
    }
}
