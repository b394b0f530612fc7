using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>
/// A short winding street that leads to a chest. It has one tile for each free roll of the series, and the last tile is as large as two.
/// </summary>
internal sealed class RollRowView : Node
{
    /// <summary>How many tiles of the usual size lie before the chest.</summary>
    private const int ROOM = 6;

    private static readonly Camera m_Camera = new(15, 42);

    private readonly RollRow m_Row;
    private readonly float m_Scale;

    /// <param name="press">Called when the player presses the chest.</param>
    public RollRowView(RollRow row, Action press)
    {
        (m_Row, Stretch, Clips) = (row, 9, true);
        m_Scale = Math.Min(1, (ROOM - 1f) / Math.Max(1, row.All - 2));
        var street = new Node { Y = 64 };
        var end = At(row.All, 0, 0);
        var isClaimed = row.Done >= row.All && !row.IsWon;
        if (!isClaimed)
            street.Add(new Image("fx/rays", 900) { Position = end + new Vector2(0, 84), Light = true, Alpha = row.IsWon ? 0.6f : 0.3f, Tint = "#FFE08A" });
        for (var slot = 1; slot <= row.All; slot++) AddTile(street, slot);
        var drawing = ItemManager.Instance.GetItemData(row.Chest)?.Drawing ?? "board/treasure";
        var chest = new Image(drawing, row.IsWon ? 270 : 232) { Position = end + new Vector2(0, row.IsWon ? 82 : 62), Alpha = isClaimed ? 0.5f : 1 };
        street.Add(chest);
        chest.AddComponent(new PointerEvents { Clicked = _ => press() });
        if (row.IsWon)
        {
            chest.Name = "WonChest";
            chest.TweenScale(1.05f, 0.8f, Ease.InOutSine).Forever(Rounds.Yoyo);
        }
        else if (isClaimed) street.Add(new Image("board/mark_on", 96) { Position = chest.Position });
        else AddPiece(street);
        Add(street);
        var words = row.IsWon ? "CLAIM_JACKPOT_CHEST" : isClaimed ? "BONUS_ROLL_COLLECTED" : "ROLL_FREE_X_TIMES";
        Add(new Label(Text.Key(words, ("AMOUNT", $"{row.All}")), TextLook.Title, row.IsWon ? 58 : 46)
        {
            Anchor = Anchors.TopLeft,
            Position = new Vector2(36, -24),
            Size = new Vector2(660, 150),
            Align = new Vector2(0, 0.5f),
            Wraps = true,
            LineHeight = 1.25f
        });
    }

    private void AddTile(Node street, int slot)
    {
        var (isDone, isLast) = (slot <= m_Row.Done, slot == m_Row.All);
        street.Add(new Image("fx/glow", isLast ? 560 : 300) { Position = At(slot, 0, -0.5f), Scale = new Vector2(1, 0.45f), Tint = "#0B1526", Alpha = 0.6f });
        street.Add(new Leaning
        {
            Size = new Vector2(300, 84),
            UpperLeft = At(slot, -1, -0.9f),
            UpperRight = At(slot, 1, -0.9f),
            LowerRight = At(slot, 1, -1, -0.36f),
            LowerLeft = At(slot, -1, -1, -0.36f),
            Content = { new Image("board/edge_01") { Stretch = 0, Scaling = Scaling.Stretched } },
        });
        street.Add(new Leaning
        {
            Size = new Vector2(300, 300),
            UpperLeft = At(slot, -1, 1),
            UpperRight = At(slot, 1, 1),
            LowerRight = At(slot, 1, -1),
            LowerLeft = At(slot, -1, -1),
            Content =
            {
                new Frame("board/slot") { Stretch = 0, Tint = isLast ? "#FFDE9A" : isDone ? "#BFE8C0" : "#FFF3D6" },
                new Label(slot.ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 150) { Active = !isDone && !isLast, Alpha = 0.55f },
            },
        });
        if (!isDone || isLast) return;
        var tick = new Image("board/mark_on", 78 * m_Scale) { Position = At(slot, 0, 0, 0.15f) };
        street.Add(tick);
        if (slot != m_Row.Done - 1) return;
        // The piece has just left this tile.
        tick.Scale = Vector2.Zero;
        tick.TweenScale(1, 0.5f, Ease.OutBack).Delay(0.8f);
    }

    /// <summary>Adds the piece, which hops from the previous tile to the new one.</summary>
    private void AddPiece(Node street)
    {
        var (from, to) = (At(Math.Max(1, m_Row.Done - 1), 0, 0) + new Vector2(0, 62), At(m_Row.Done, 0, 0) + new Vector2(0, 62));
        var piece = new Image(BoardwalkManager.Instance.Token) { Size = new Vector2(190), Position = from };
        street.Add(piece);
        Tween.Between(0f, 1f, 0.5f, Hop, Ease.InOutSine).Delay(0.5f).Of(piece);

        void Hop(float part) => piece.Position = Vector2.Lerp(from, to, part) + new Vector2(0, 360 * part * (1 - part));
    }

    private Vector2 At(int slot, float across, float up, float height = 0)
    {
        if (slot == m_Row.All) return m_Camera.See(new(5.3f + 1.2f * across, height, 0.95f + 1.2f * up)).Place;
        // The last tile lies beside the chest, however many there are.
        var way = ROOM - (m_Row.All - 1 - slot) * m_Scale;
        return m_Camera.See(new(
            (way - 4.3f) * 1.72f + 0.79f * m_Scale * across, height, 0.12f * way + 0.45f * MathF.Sin(way * 1.25f) + 0.84f * m_Scale * up)).Place;
    }
}
