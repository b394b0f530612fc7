using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>A panel with the boosters that each turn of a wheel brings in addition to the prize. Empty if there are none.</summary>
internal sealed class SpinBonus : Node
{
    private const float ENTRY = 104, STEP = 116, LEAST_WIDTH = 300, HEIGHT = 196;
    private const float GROW_SECONDS = 0.33f, DROP_SECONDS = 0.5f, APART_SECONDS = 0.1f, GIVEN = 0.3f;

    private readonly Node[] m_Entries;

    public SpinBonus(SpinningWheelItem wheel)
    {
        m_Entries = [.. wheel.Boosters.Select(static booster => Entry(Reward.Preview(booster)))];
        if (m_Entries.Length == 0) return;
        var size = new Vector2(Math.Max(LEAST_WIDTH, m_Entries.Length * STEP + 40), HEIGHT);
        Add(new Image("fx/glow", size.X * 1.8f) { Light = true, Tint = "#FFB85A80" });
        Add(new Frame("ui/frame_panel") { Size = size });
        Add(new Label(Text.Key("SPIN_BONUS"), TextLook.Gold, 28) { Y = 65, MaxWidth = size.X - 40 });
        foreach (var (i, entry) in m_Entries.Index())
        {
            entry.Position = new Vector2((i - (m_Entries.Length - 1) / 2f) * STEP, -25);
            Add(entry);
        }
    }

    /// <summary>Lets the panel grow, and then its boosters one after the other.</summary>
    protected override void OnEnable()
    {
        Tween.Kill(this);
        Scale = Vector2.Zero;
        this.TweenScale(1, GROW_SECONDS, Ease.OutBack);
        foreach (var (i, entry) in m_Entries.Index())
        {
            entry.Scale = Vector2.Zero;
            entry.TweenScale(1, GROW_SECONDS, Ease.OutBack).Delay(GROW_SECONDS + i * APART_SECONDS);
        }
    }

    /// <summary>Lets the boosters drop out of the window, where the player's belongings are.</summary>
    public void Give()
    {
        foreach (var (i, entry) in m_Entries.Index())
        {
            var booster = new Image(((Image)entry.Children[0]).Picture) { Size = new Vector2(ENTRY), Position = entry.Position };
            Add(booster);
            booster.TweenY(-Stage.Current.Screen.Canvas.Y, DROP_SECONDS, Ease.InQuad).Delay(i * APART_SECONDS).OnComplete(booster.Destroy);
            entry.TweenAlpha(GIVEN, DROP_SECONDS, Ease.Linear).Delay(i * APART_SECONDS);
        }
    }

    /// <summary>Lets the panel shrink when the player has seen the prize.</summary>
    public void Leave() => this.TweenScale(0, GROW_SECONDS, Ease.InBack).Replacing();

    private static Node Entry(Reward booster) => new()
    {
        Content =
        {
            new Image(booster.Type.Icon) { Size = new Vector2(ENTRY) },
            new Label(booster.Sum, TextLook.Title, 30) { Position = new Vector2(30, -36) },
        },
    };
}
