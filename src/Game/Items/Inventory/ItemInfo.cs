using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

/// <summary>
/// A balloon that tells what is in a thing, or what it is for. The node's place is the tip of its tail. It closes with the next press,
/// wherever that is, which does nothing else.
/// </summary>
public sealed class ItemInfo : Node
{
    private const float SECONDS = 0.33f;
    private const float TAIL_HEIGHT = 30, TAIL_FROM_SIDE = 49;
    private const int MOST_IN_A_ROW = 5;

    private readonly Node m_Said = new Column { Spacing = 22 };
    private readonly Node m_Balloon;

    /// <param name="leansLeft">Most of it stands to the left of its tail.</param>
    public ItemInfo(bool leansLeft = false)
    {
        Active = false;
        m_Balloon = new Node
        {
            Content =
            {
                new Fit
                {
                    Padding = new Edges(36, 28),
                    Pivot = leansLeft ? Anchors.BottomRight : Anchors.BottomLeft,
                    Position = new Vector2(leansLeft ? TAIL_FROM_SIDE : -TAIL_FROM_SIDE, TAIL_HEIGHT),
                    Content = { new Frame("ui/balloon") { Stretch = 0 }, m_Said },
                },
                new Image("ui/balloon_tail", 44) { Position = new Vector2(leansLeft ? -8 : 8, TAIL_HEIGHT - 11), Scale = new Vector2(leansLeft ? -1 : 1, 1) },
            },
        };
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Hide() } } });
        Add(m_Balloon);
    }

    /// <summary>What is told of things of one type, where words and prizes aren't enough. A feature adds it when it begins.</summary>
    public static Dictionary<string, Func<ItemData, Node>> Contents { get; } = [];

    public static bool HasSomethingToTell(ItemData item) => item.ChestRewards.Count > 0 || Contents.ContainsKey(item.Type);

    public void Show(ItemData item)
    {
        if (Contents.TryGetValue(item.Type, out var content)) Show(Text.Key("WHAT_MAY_BE_IN_IT"), content(item));
        else Show(Text.Key("WHAT_IS_IN_IT"), Prizes(item.ChestRewards));
    }

    public void Show(Text title, Node content)
    {
        m_Said.Clear();
        m_Said.Add(new Label(title, TextLook.DarkBold, 32));
        m_Said.Add(content);
        Tween.Kill(m_Balloon);
        Active = true;
        (m_Balloon.Scale, m_Balloon.Alpha) = (Vector2.Zero, 1);
        m_Balloon.TweenScale(1, SECONDS, Ease.OutBack);
    }

    public void Hide()
    {
        if (!Active) return;
        Tween.Kill(m_Balloon);
        m_Balloon.TweenAlpha(0, 0.1f).Delay(0.1f);
        m_Balloon.TweenScale(0, 0.2f, Ease.InBack).OnComplete(() => Active = false);
    }

    private static Column Prizes(IReadOnlyList<Prize> prizes)
    {
        var rows = new Column { Spacing = 18 };
        foreach (var some in prizes.Chunk(MOST_IN_A_ROW))
        {
            var row = new Row { Spacing = 16 };
            foreach (var prize in some) row.Add(Entry(Reward.Preview(prize)));
            rows.Add(row);
        }
        return rows;
    }

    private static Node Entry(Reward reward) => new()
    {
        Size = new Vector2(164, 176),
        Content =
        {
            new Image(reward.Type.Picture) { Size = new Vector2(108), Y = 34 },
            new Label(reward.Sum, TextLook.DarkBold, 30) { Y = -42, MaxWidth = 160 },
            new Label(reward.Type.Name, TextLook.Faint, 22) { Y = -74, MaxWidth = 160 },
        },
    };
}
