using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>Two streets with seven houses each, and one house for each day. A longer calendar continues on another page.</summary>
internal sealed class GiftLane : Node
{
    private const int IN_ROW = 7, IN_SIGHT = 2 * IN_ROW;
    private const float UPPER = 62, LOWER = -340, STEP = 205, FIRST = -802, HALL = 730, WALL = 32;

    /// <summary>
    /// The distance from the window's left edge to the middle of the title. To the left of the title is the purse, to which gifts fly.
    /// </summary>
    private const float BESIDE_PURSE = 1176;
    private const float TITLE_Y = -22, TITLE_UNDER_PURSE = -140, SIGN_END = 290;
    private const float PULSE = 1.25f, PULSE_SECONDS = 0.25f;

    /// <summary>
    /// In windows that are higher than this, both panels have room below the village, one below the other. They are then larger.
    /// </summary>
    private const float PANELS_FIT = 1900;

    /// <summary>The village's place in tall windows, and the lower edges of the panels below it, all counted from the window's middle.</summary>
    private const float TALL_VILLAGE = -72, UPPER_PANEL = -644, LOWER_PANEL = -904;

    private readonly Action m_Close;
    private readonly Frame m_Title;
    private readonly Label m_Name = new(Text.Key("GIFT_CALENDAR"), TextLook.Title, 44) { Y = 2, MaxWidth = 450 };

    /// <summary>The calendar's own pictures on the sign.</summary>
    private readonly Node m_Adornments = new();
    private readonly Node m_Village = new() { Size = new Vector2(1920, 1080) }, m_Signs = new() { Stretch = 0 };

    /// <summary>The small stamp card, there only while the merchant sells keys.</summary>
    private readonly StampCardHUDButton m_Stamps = new(isTitleAbove: true)
    { Anchor = Anchors.TopRight, Pivot = Anchors.TopRight, Position = new Vector2(-40, -66) };
    private readonly Node m_Panels = new() { Stretch = 0, TakesFocusFirst = true };

    /// <summary>The panel of the chosen house.</summary>
    private DayPanel? m_Day;

    /// <summary>The progress towards the golden doors.</summary>
    private ProgressBar m_Progress = new();

    /// <summary>The houses and everything between them, which are built again after each change.</summary>
    private Node m_Streets = new();

    /// <summary>The indexes of the chosen day and of the page, from 0. The day is -1 for the golden doors.</summary>
    private int m_Chosen, m_Page;
    private int m_Lane;

    /// <summary>Whether the player has chosen the day by a press. If not, the panel's button comes before the houses.</summary>
    private bool m_HasPressed;

    public GiftLane(Action close)
    {
        (m_Close, Stretch) = (close, 0);
        m_Signs.Add(m_Title = new Frame("ui/title_sign")
        {
            Anchor = Anchors.Top,
            Pivot = Anchors.Top,
            Size = new Vector2(660, 92),
            Content = { m_Name, m_Adornments },
        });
        m_Signs.Add(new RoundButton("ui/btn_round_blue", "icons/help", Explain, 94)
        {
            Name = "CalendarHelp",
            Anchor = Anchors.TopLeft,
            Pivot = Anchors.TopLeft,
            Position = new Vector2(24, -24),
        });
        // The closing button lies over the empty end of the stamp card.
        m_Signs.Add(m_Stamps);
        m_Signs.Add(new CloseButton(close, 94)
        {
            Name = "CloseCalendar",
            Anchor = Anchors.TopRight,
            Pivot = Anchors.TopRight,
            Position = new Vector2(-24, -24),
        });
        var dusk = new Shade("#0B152600", "#0B1526B0") { Anchor = Anchors.Bottom, Sides = (0, 0), Height = 230 };
        Add(new Blocker(), new Shade(LaneLook.Night) { Stretch = 0 }, m_Village, dusk, m_Signs, m_Panels);
        Refresh();
    }

    private static EventCalendarManager Calendar => EventCalendarManager.Instance;
    private static EventCalendarData Data => Calendar.EventCalendarData ?? new();

    /// <summary>Seconds until the calendar's last day ends; 0 or less after that.</summary>
    private static long SecondsLeft => Data.Events is [.., var last] ? TimeManager.Instance.SecondsUntil(last.EndTime) : 0;

    /// <summary>The first day with a gift, or -1 if there is none.</summary>
    private static int Gift => Data.Events.ToList().FindIndex(static day => EventCalendarManager.StateOf(day) == DayState.Completed);

    /// <summary>The day that is chosen first: one with a gift, else today, or tomorrow if today's door is open.</summary>
    private static int Next
    {
        get
        {
            var (gift, today) = (Gift, Calendar.Today);
            return gift >= 0 ? gift : today >= 0 && today < Data.Events.Count - 1 && Data.Events[today].IsClaimed ? today + 1 : today;
        }
    }

    protected override void OnEnable()
    {
        Hear(EventCalendarEvents.OnCalendarChanged, Refresh);
        Hear(InventoryEvents.OnInventoryUpdated, Refresh);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Refresh);
    }

    protected override bool Arranges => true;

    /// <summary>In tall windows the signs are larger, and the village and the panels are closer together.</summary>
    protected override void Arrange()
    {
        m_Village.Y = WindowShape.IsTall ? TALL_VILLAGE : 0;
        foreach (var sign in m_Signs.Children) sign.Scale = new Vector2(WindowShape.Grown);
        m_Title.Position = WindowShape.IsTall ? new Vector2(0, TITLE_UNDER_PURSE) : new Vector2(Math.Max(0, BESIDE_PURSE - Extent.X / 2), TITLE_Y);
        PlacePanels();
    }

    private static void Explain() => TipManager.Instance.ShowTip(TipId.EventCalendar, force: true);

    private void Refresh()
    {
        var (data, today, opened) = (Data, Calendar.Today, Calendar.ClaimedDayCount);
        if (m_Lane != data.GiftCalendarId)
        {
            (m_Lane, m_Chosen, m_Page) = (data.GiftCalendarId, Next, Math.Max(0, Next) / IN_SIGHT);
            Adorn(data);
        }
        m_Chosen = Math.Min(m_Chosen, data.Events.Count - 1);
        var isOver = data.Events.Count > 0 && SecondsLeft <= 0;
        var streets = new Node { Stretch = 0 };
        var hall = new TownHall(data, opened, isOver, () => Choose(-1)) { Position = new Vector2(HALL, LOWER) };
        Node chosen = hall;
        streets.Add(LaneLook.Behind(data.Colour));
        streets.Add(new Image("fx/glow", 1000) { Position = new Vector2(HALL, 40), Light = true, Tint = "#FFC65A", Active = isOver });
        for (var day = m_Page * IN_SIGHT; day < Math.Min(data.Events.Count, (m_Page + 1) * IN_SIGHT); day++)
        {
            var (own, place) = (day, day % IN_SIGHT);
            var house = new DayHouse(data.Events[day], day, day == today, day == m_Chosen, () => Press(own))
            {
                Position = new Vector2(FIRST + place % IN_ROW * STEP, place < IN_ROW ? UPPER : LOWER),
            };
            streets.Add(house);
            if (day == m_Chosen) chosen = house;
        }
        // Lamps stand where two houses meet.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-495, UPPER), (-85, UPPER), (325, UPPER), (-700, LOWER), (-290, LOWER), (120, LOWER)])
            streets.Add(Lamp(new Vector2(x, y + 62), 1 + MathF.Abs(x) % 7 / 10));
        streets.Add(new WallCat { Y = WALL });
        streets.Add(hall);
        if (data.Events.Count > IN_SIGHT)
            streets.Add(new RoundButton("ui/btn_round_blue", "icons/arrow_right", () => Turn(data.Events.Count), 96)
            {
                Name = "NextStreets",
                Lasts = this,
                Position = new Vector2(530, -130),
            });
        StateTransfer.Pass(m_Streets, streets);
        m_Village.Clear();
        m_Village.Add(m_Streets = streets);
        m_Panels.TakesFocusAfter = m_HasPressed ? chosen : null;
        m_Stamps.Active = Calendar.KeyForSale is not null;
        ShowPanels(data, today, opened);
    }

    /// <summary>Puts the calendar's own pictures on the sign.</summary>
    private async void Adorn(EventCalendarData data)
    {
        m_Adornments.Clear();
        m_Name.Active = true;
        foreach (var (address, x) in (ReadOnlySpan<(string, float)>)[(data.LeftPicture, -SIGN_END), (data.RightPicture, SIGN_END)])
            m_Adornments.Add(new RemotePicture(address) { Size = new Vector2(110, 0), X = x });
        if (data.Logo.Length == 0) return;
        if (await DownloadManager.Instance.GetPicture(data.Logo) is not { } logo || IsDestroyed || m_Lane != data.GiftCalendarId) return;
        m_Adornments.Add(new Image(logo) { Size = new Vector2(450, 84) });
        m_Name.Active = false;
    }

    /// <summary>Creates a lamp that flickers a little, at its own pace.</summary>
    private static Image Lamp(Vector2 at, float seconds)
    {
        var light = new Image("fx/glow", 230) { Y = 40, Light = true, Tint = "#FFC65A", Alpha = 0.15f };
        light.TweenAlpha(0.6f, seconds, Ease.InOutSine).Forever(Rounds.Yoyo);
        return new Image("calendar/lamp", 124) { Position = at, Content = { light } };
    }

    private void ShowPanels(EventCalendarData data, int today, int opened)
    {
        m_Panels.Clear();
        m_Panels.Add(m_Day = m_Chosen < 0 || data.Events.Count == 0
            ? DayPanel.OfBonus(data, opened, Calendar.IsBonusReady, OpenBonus)
            : DayPanel.Of(data.Events[m_Chosen], m_Chosen, m_Chosen == today, () =>
                Open(m_Chosen, Calendar.ClaimCalendarDay), () => Open(m_Chosen, Calendar.PurchaseSkippedDay), m_Close));
        var hasState = !GoldenDoors().IsEmpty;
        m_Progress = new ProgressBar(330, 34) { FillPicture = "ui/progress_fill_fern", Y = hasState ? 0 : -24 };
        m_Progress.SetProgress(opened, Math.Max(1, data.Events.Count));
        m_Panels.Add(new Frame("ui/frame_panel")
        {
            Anchor = Anchors.Bottom,
            Pivot = Anchors.Bottom,
            Size = new Vector2(420, 156),
            Content =
            {
                new Label(Text.Key("CALENDAR_BONUS_REWARD"), TextLook.Gold, 30) { Y = hasState ? 42 : 26, MaxWidth = 380 },
                m_Progress,
                new TimeLabel(GoldenDoors, TextLook.Soft, 24) { Name = "GoldenDoorsState", Y = -42, MaxWidth = 380 },
            },
        });
        PlacePanels();
    }

    private void PlacePanels()
    {
        // Panels that have just been replaced are still there until the end of the frame.
        if (m_Panels.Children is not [.., var day, var doors]) return;
        var (hasRows, middle) = (Extent.Y > PANELS_FIT, Extent.Y / 2);
        day.Scale = doors.Scale = new Vector2(hasRows ? WindowShape.Grown : 1);
        day.Position = hasRows ? new Vector2(0, middle + UPPER_PANEL) : new Vector2(-186, 22);
        doors.Position = hasRows ? new Vector2(0, middle + LOWER_PANEL) : new Vector2(HALL, 22);
    }

    /// <summary>
    /// Says when the golden doors open or, after the last day, how many other doors the player still has to open first. Empty if the panel of
    /// the golden doors is open and says it already, or if the golden doors stay shut.
    /// </summary>
    private Text GoldenDoors()
    {
        var data = Data;
        return SecondsLeft > 0 && !data.BonusClaimed ? Text.Key("STARTS_X", ("TIME_LEFT", Times.FormatTimeDays(SecondsLeft)))
            : m_Chosen < 0 ? default
            : data.BonusClaimed ? Text.Key("GOLDEN_DOORS_OPENED")
            : Calendar.IsBonusReady ? Text.Key("CALENDAR_OPEN_NOW")
            : !Calendar.CanReachStar ? default
            : Text.Key("GOLDEN_DOORS_NEED", ("AMOUNT", $"{data.Rewards.FirstOrDefault() - Calendar.ClaimedDayCount}"));
    }

    /// <summary>Chooses a house or, if it is chosen already and a gift waits there, opens its door.</summary>
    /// <param name="day">The index of the day, from 0.</param>
    private void Press(int day)
    {
        if (day == m_Chosen && m_Day?.GiftButton is { } button) _ = button.Locked(() => Open(day, Calendar.ClaimCalendarDay));
        else Choose(day);
    }

    /// <param name="day">The index of the day, from 0; -1 for the golden doors.</param>
    internal void Choose(int day)
    {
        (m_Chosen, m_HasPressed) = (day, true);
        Refresh();
    }

    private void Turn(int days)
    {
        m_Page = (m_Page + 1) % ((days + IN_SIGHT - 1) / IN_SIGHT);
        m_Chosen = m_Page * IN_SIGHT;
        Refresh();
    }

    private async Task Open(int day, Func<EventCalendarEvent, Task<IReadOnlyList<Reward>?>> claim)
    {
        var data = Data.Events[day];
        if (await claim(data) is { } rewards) Show(day, data, rewards, GoOn);
    }

    /// <summary>Opens the golden doors, after which all others stay shut. A player who could still light a star is asked first.</summary>
    private Task OpenBonus()
    {
        if (!Calendar.CanLightStar) return ClaimBonus();
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("CALENDAR_BONUS_REWARD"),
            Message = Text.Key(Calendar.HasClaimableDay ? "CALENDAR_BONUS_REWARD_CLAIMABLE_DAYS_LEFT" : "CALENDAR_BONUS_REWARD_PURCHASABLE_DAYS_LEFT"),
            NoPicture = "ui/btn_orange",
            YesPicture = "ui/btn_naked",
            YesAction = () => _ = ClaimBonus(),
        });
        return Task.CompletedTask;
    }

    private async Task ClaimBonus()
    {
        if (await Calendar.ClaimBonusReward() is { } rewards) Show(-1, null, rewards, Refresh);
    }

    /// <summary>Shows the gifts behind a door. If the calendar has closed in the meantime, they are shown without the door.</summary>
    private void Show(int day, EventCalendarEvent? data, IReadOnlyList<Reward> rewards, Action over)
    {
        if (!IsActiveInTree)
        {
            foreach (var reward in rewards) PopupManager.Instance.Show(reward);
            return;
        }
        // The words below the gift are hard to read in front of the panels.
        m_Panels.Alpha = 0;
        Add(new OpenedDoor(day, data, rewards, () =>
        {
            m_Panels.Alpha = 1;
            over();
        }));
    }

    /// <summary>
    /// Chooses the next door with a gift, if there is one, and lets the progress towards the golden doors pulse, since it has grown.
    /// </summary>
    private void GoOn()
    {
        if (Gift is >= 0 and var next) (m_Chosen, m_HasPressed) = (next, false);
        Refresh();
        var bar = m_Progress;
        bar.TweenScale(PULSE, PULSE_SECONDS, Ease.OutBack).OnComplete(() => bar.TweenScale(1, PULSE_SECONDS, Ease.OutBack));
    }
}
