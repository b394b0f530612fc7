using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Items;

/// <summary>All received rewards: up to four in one row, more in two rows of smaller cards. If none can be shown, a text says so.</summary>
internal sealed class RewardCards : Node
{
    private const int MOST_IN_ONE_ROW = 4, MOST_IN_TWO = 6;
    private const float SMALL = 0.62f;
    private const float SECONDS_BETWEEN = 0.1f;

    private const float GAP = 28;

    private static readonly Vector2 m_Card = new(352, 412);

    private readonly List<Node> m_Cards = [];

    public RewardCards(IReadOnlyList<Reward> rewards)
    {
        if (rewards.Count == 0)
        {
            m_Cards.Add(Unknown());
            Add(m_Cards[0]);
            return;
        }
        var columns = HasOneRow(rewards.Count) ? rewards.Count : (rewards.Count + 1) / 2;
        var rows = new Column { Spacing = GAP };
        foreach (var some in rewards.Chunk(columns))
        {
            var row = new Row { Spacing = GAP };
            foreach (var reward in some)
            {
                var card = Card(reward);
                m_Cards.Add(card);
                row.Add(new Node { Size = m_Card, Content = { card } });
            }
            rows.Add(row);
        }
        if (!HasOneRow(rewards.Count)) Scale = new Vector2(SMALL * Math.Min(1, (float)MOST_IN_TWO / columns));
        Add(rows);
    }

    public static bool HasOneRow(int count) => count <= MOST_IN_ONE_ROW;

    public Vector2 PlaceOf(int reward) => m_Cards[reward].WorldPosition;

    public IEnumerator Appear()
    {
        foreach (var card in m_Cards) card.Scale = Vector2.Zero;
        foreach (var card in m_Cards)
        {
            SoundManager.Instance.PlaySound(SoundNames.RECEIVED_CHEST_ITEM, oneShot: true);
            card.TweenScale(1, 0.33f, Ease.OutBack);
            yield return new Seconds(SECONDS_BETWEEN);
        }
    }

    private static Node Unknown() => new Frame("ui/frame_panel")
    {
        Size = new Vector2(2 * m_Card.X + GAP, m_Card.Y),
        Content =
        {
            new Image("fx/glow", 330) { Y = 92, Light = true, Tint = "#FFC65A90" },
            new Image("icons/gift", 150) { Y = 92 },
            new Label(Text.Key("CHEST_HOLDS_UNKNOWN"), TextLook.Light, 28)
            {
                Name = "Unknown",
                Y = -92,
                Size = new Vector2(640, 170),
                Wraps = true,
                LineHeight = 1.3f,
                Align = Anchors.Centre,
            },
        },
    };

    private static Node Card(Reward reward) => new Frame("ui/frame_panel")
    {
        Size = m_Card,
        Content =
        {
            new Image("fx/rays", 330) { Y = 62, Light = true, Alpha = 0.4f },
            new Image("fx/glow", 330) { Y = 62, Light = true, Tint = "#FFC65A90" },
            new Image(reward.Type.Picture) { Size = new Vector2(212), Y = 64 },
            new Label(reward.Sum, TextLook.Hero, 60) { Y = -100, MaxWidth = 310 },
            new Label(reward.Type.Name, TextLook.Soft, 28) { Y = -164, MaxWidth = 310 },
        },
    };
}
