using System.Collections;
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>
/// Shows how a door comes near, swings open, and reveals what was behind it. After a press, the gifts fly.
/// </summary>
internal sealed class OpenedDoor : Node
{
    private const float COME_SECONDS = 0.4f, SWING_SECONDS = 0.25f, RISE_SECONDS = 0.33f;
    private const int FIREWORKS = 7;

    private readonly IReadOnlyList<Reward> m_Rewards;
    private readonly Action m_Over;
    private readonly Node m_Door = new() { Y = -216, Scale = new Vector2(0.42f) };
    private readonly Node m_Light = new() { Alpha = 0 }, m_Words = new() { Alpha = 0 }, m_Gift = new() { Y = -60, Scale = Vector2.Zero };
    private readonly Image m_Leaf, m_Open;
    private readonly bool m_IsGolden;
    private bool m_IsPressed, m_HasFlown;

    /// <param name="day">The index of the day, from 0. Ignored if there is no data.</param>
    /// <param name="data">Null for the golden doors.</param>
    public OpenedDoor(int day, EventCalendarEvent? data, IReadOnlyList<Reward> rewards, Action over)
    {
        (Stretch, Alpha, m_Rewards, m_Over) = (0, 0, rewards, over);
        var (isGolden, isSpecial) = (m_IsGolden = data is null, data?.IsSpecialEvent == true);
        var colour = data is null ? Colour.White : DayDoor.ColourOf(data, day);
        m_Leaf = new Image(isGolden ? "calendar/golden" : "calendar/leaf", 300) { Y = 156, Tint = colour };
        m_Open = new Image(isGolden ? "calendar/golden_open" : "calendar/leaf_open", 380)
        { Y = 156, Tint = colour, Active = false, Scale = new Vector2(0.3f, 1) };
        if (!isGolden)
        {
            m_Leaf.Add(new Image("calendar/leaf_brass", 300));
            if (isSpecial) m_Leaf.Add(new Image("calendar/wreath", 150) { Y = 40 });
            m_Open.Add(new Image("calendar/leaf_open_brass", 380));
        }
        m_Door.Add(new Image(isGolden || isSpecial ? "calendar/doorway_gold" : "calendar/doorway", 300) { Y = 156 });
        m_Door.Add(m_Leaf);
        m_Door.Add(m_Open);
        m_Light.Add(new Image("fx/rays", 1600) { Y = 50, Light = true, Alpha = 0.4f });
        m_Light.Add(new Image("fx/glow", 1200) { Y = 50, Light = true, Tint = "#FFC65A" });
        var first = rewards.Count > 0 ? rewards[0] : null;
        m_Gift.Add(new Image("fx/glow", 420) { Y = 80, Light = true, Tint = "#FFE9A0" });
        if (first is not null) m_Gift.Add(new Image(first.Type.Picture) { Size = new Vector2(isGolden ? 340 : 290), Y = 92 });
        m_Gift.Add(new Image(data is null ? LaneLook.OpenBonus : LaneLook.GiftOf(data, isOpen: true), 310) { Y = -30 });
        if (rewards.Count > 1) m_Gift.Add(new Image(rewards[1].Type.Picture) { Size = new Vector2(180), Position = new Vector2(190, -26), Rotation = -8 });
        m_Words.Add(new Label(first is null ? "" : first.Type.IsThing ? first.Sum : "+" + first.Sum, TextLook.Hero, 112)
        {
            Name = "CalendarPrize",
            Y = -304,
            MaxWidth = 1000,
        });
        m_Words.Add(new Label(Text.By(() => string.Join(" + ", rewards.Select(static reward => reward.Type.Name))), TextLook.Light, 34)
        { Y = -390, MaxWidth = 1000 });
        m_Words.Add(new Label(Text.Key("TAP_TO_CONTINUE"), TextLook.Soft, 26) { Y = -486, MaxWidth = 1000 });
        if (!isGolden)
        {
            m_Words.Add(new Image("calendar/plaque_today", 110) { Y = 372 });
            m_Words.Add(new Label((day + 1).ToString(CultureInfo.InvariantCulture), TextLook.Light, 54) { Y = 371 });
        }
        Add(new Blocker(0, () => m_IsPressed = true), new Shade("#0B1526C8") { Stretch = 0 }, m_Light, m_Door, m_Gift, m_Words);
    }

    protected override void OnStart() => Run(Play());

    /// <summary>Lets the gifts fly to their counters even if the calendar closes early.</summary>
    protected override void OnDestroy() => Fly();

    private IEnumerator Play()
    {
        SoundManager.Instance.PlaySound(SoundNames.UNLOCK);
        this.TweenAlpha(1, 0.25f);
        m_Door.TweenScale(1.68f, COME_SECONDS, Ease.OutCubic);
        yield return new Seconds(COME_SECONDS);
        m_Leaf.Pivot = Anchors.Left;
        m_Leaf.X = -150;
        m_Leaf.TweenScale(new Vector2(0.1f, 1), SWING_SECONDS, Ease.InQuad);
        yield return new Seconds(SWING_SECONDS);
        m_Leaf.Active = false;
        m_Open.Active = true;
        m_Open.TweenScale(1, SWING_SECONDS, Ease.OutQuad);
        m_Light.TweenAlpha(1, RISE_SECONDS);
        m_Gift.TweenScale(1, RISE_SECONDS, Ease.OutBack);
        m_Words.TweenAlpha(1, RISE_SECONDS);
        SoundManager.Instance.PlaySound(m_IsGolden ? SoundNames.LEVEL_UP : SoundNames.CHIPS_REWARD);
        if (m_IsGolden) FireworkManager.Instance.Celebrate(FIREWORKS);
        m_IsPressed = false;
        yield return new Until(() => m_IsPressed);
        Fly();
        this.TweenAlpha(0, 0.25f).OnComplete(() =>
        {
            m_Over();
            Destroy();
        });
    }

    private void Fly()
    {
        if (m_HasFlown) return;
        m_HasFlown = true;
        foreach (var reward in m_Rewards) reward.Fly();
    }
}
