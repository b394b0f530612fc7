using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The panel below the lane. It describes the chosen house and has a button for what can be done there.</summary>
internal sealed class DayPanel : Node
{
    private const int SHORTENS_FROM = 1_000;

    private readonly Label m_Time = new("", TextLook.Soft, 28) { Pivot = Anchors.Left, MaxWidth = 300 };
    private readonly Frame m_Panel = new("ui/frame_panel") { Stretch = 0 };
    private long m_Until;
    private bool m_Opens;

    private DayPanel()
    {
        (Anchor, Pivot, Size) = (Anchors.Bottom, Anchors.Bottom, new Vector2(1240, 156));
        Add(m_Panel);
    }

    /// <summary>The button that opens the door to a waiting gift. Null if no gift waits there.</summary>
    public Button? GiftButton { get; private set; }

    /// <param name="day">The index of the day, from 0.</param>
    /// <param name="buy">Buys a key and opens the door with it.</param>
    /// <param name="leave">Closes the lane when the player goes to the tables.</param>
    public static DayPanel Of(EventCalendarEvent data, int day, bool isToday, Func<Task> open, Func<Task> buy, Action leave)
    {
        var panel = new DayPanel();
        var (gift, name) = (LaneLook.GiftOf(data, isOpen: false), DayNames.Of(data, day, isToday));
        var canOpen = EventCalendarManager.Instance.EventCalendarData is not { BonusClaimed: true };
        var task = Text.Key(data.Title, ("AMOUNT", Amounts.FormatNumber(data.Target, SHORTENS_FROM)));
        switch (EventCalendarManager.StateOf(data))
        {
            case DayState.Completed:
                panel.Describe(
                    gift, name, Text.Key("CALENDAR_DAY_COMPLETED_TITLE"), Text.Key(canOpen ? "CALENDAR_DAY_COMPLETED_MESSAGE" : "CALENDAR_GIFT_COMES"));
                if (!canOpen) break;
                panel.GiftButton = panel.Offer(Text.Key("CALENDAR_OPEN"), open);
                panel.GiftButton.IsArmed = true;
                break;
            case DayState.Active:
                panel.Describe(gift, name, task);
                panel.ShowProgress(data);
                panel.CountDown(data.EndTime, 56);
                panel.Offer(new DestinationButton("ui/btn_orange", Text.Key("PLAY"), () => WayOf(data), 42) { Leave = leave });
                break;
            case DayState.Missed:
                var (keys, key) = (EventCalendarManager.Instance.Keys, EventCalendarManager.Instance.KeyForSale);
                panel.Describe("calendar/note", name, Text.Key("MISSED_DAY"), Text.Key(
                    !canOpen ? "CALENDAR_FAILED_TITLE" : keys > 0 || key is not null ? "PURCHASE_TO_CLAIM" : "CALENDAR_NO_KEY"));
                if (!canOpen) break;
                if (keys > 0) panel.Offer(Text.Key("CALENDAR_USE_KEY"), open).Sub = Text.Key("CALENDAR_KEYS_LEFT", ("AMOUNT", $"{keys}"));
                else panel.Sell(key, buy);
                break;
            case DayState.Locked:
                panel.Describe(gift, name, task);
                panel.ShowProgress(data);
                panel.m_Opens = true;
                panel.m_Time.MaxWidth = 500;
                panel.CountDown(data.StartTime, 56);
                break;
            default:
                panel.Describe(LaneLook.GiftOf(data, isOpen: true), name, Text.Key("CALENDAR_DOOR_IS_OPEN"), Text.Key("CALENDAR_LIGHT_INSIDE"));
                break;
        }
        return panel;
    }

    /// <summary>Creates the panel for the golden doors.</summary>
    public static DayPanel OfBonus(EventCalendarData calendar, int opened, bool isReady, Func<Task> open)
    {
        var panel = new DayPanel();
        var missing = calendar.Rewards.FirstOrDefault(needed => needed > opened);
        var words = calendar.BonusText.Length > 0 ? Text.Key(calendar.BonusText, ("AMOUNT", $"{calendar.Rewards.LastOrDefault()}")) : default;
        var gift = DownloadManager.DrawingOf(calendar.BonusClaimed ? calendar.OpenBonusPicture : calendar.BonusPicture, "calendar/star_lit");
        panel.Describe(gift, Text.Key("CALENDAR_BONUS_REWARD"), words, calendar.BonusClaimed ? Text.Key("GOLDEN_DOORS_OPENED")
            : isReady ? Text.Key("CALENDAR_BONUS_REWARD_CLAIMABLE_MESSAGE")
            : missing == 0 ? Text.Key("GOLDEN_DOORS_RICHEST")
            : !EventCalendarManager.Instance.CanReachStar
                ? Text.Key(opened >= calendar.Rewards.FirstOrDefault() ? "GOLDEN_DOORS_LATER" : "GOLDEN_DOORS_TOO_LATE")
            : Text.Key("GOLDEN_DOORS_NEED", ("AMOUNT", $"{missing - opened}")));
        if (isReady) panel.Offer(Text.Key("CALENDAR_OPEN"), open).IsArmed = true;
        return panel;
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, ShowTime);
        ShowTime();
    }

    /// <summary>
    /// Returns the destination where the day's task counts. If the task has to be done at several tables, those that have already counted
    /// are left out.
    /// </summary>
    private static Destination? WayOf(EventCalendarEvent day) => day.CountedTemplateIds.Count == 0 ? Destinations.To(day.Way) : MissionGroupType.All
        .Where(static game => game.Saloon.Length > 0)
        .Select(game => Destinations.To(game.Destination,
        [
            .. TournamentManager.Instance.GetTournamentsByType(Tournament.Convert(game.Saloon))
                .Where(table => !table.Locked && !day.CountedTemplateIds.Contains(table.Template.WorldTemplateId)),
        ]))
        .OfType<Destination>().OrderBy(static way => way.Closed is not null).FirstOrDefault();

    private void Describe(string picture, Text name, Text heading, Text words = default)
    {
        m_Panel.Add(new Image(picture, 132) { Position = new Vector2(-510, 6) });
        m_Panel.Add(new Row
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-410, 27),
            Spacing = 20,
            Content =
            {
                new Label(name, TextLook.Gold, 38) { MaxWidth = 300 },
                new Label(heading, TextLook.Light, 32)
                {
                    Align = Anchors.Left,
                    Size = new Vector2(336, 72),
                    Wraps = true,
                    PrefersOneLine = true,
                    LineHeight = 1.05f,
                },
            },
        });
        m_Panel.Add(new Label(words, TextLook.Soft, 28)
        {
            Pivot = Anchors.Left,
            Align = Anchors.Left,
            Position = new Vector2(-410, -30),
            Size = new Vector2(650, 72),
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.1f,
        });
    }

    private void ShowProgress(EventCalendarEvent day)
    {
        var bar = new ProgressBar(420, 34) { Position = new Vector2(-200, -30) };
        bar.SetProgress(day.Progress, day.Target);
        m_Panel.Add(bar);
    }

    private Button Offer(Text words, Func<Task> action) => Offer(new Button("ui/btn_orange", words, action, 42));

    private Button Offer(Button button)
    {
        (button.Name, button.Size, button.X) = ("CalendarMain", new Vector2(330, 112), 430);
        m_Panel.Add(button);
        return button;
    }

    private void Sell(ShopProduct? key, Func<Task> buy)
    {
        var button = Offer(key?.PriceString ?? "–", buy);
        button.Paint("ui/btn_blue");
        (button.Interactable, button.Icon) = (key is not null, key is null ? null : "icons/play_money");
        Add(new Label(ShopManager.NoteOnPrices(Text.Key("PLAY_MONEY_NOTE")), TextLook.Soft, 18) { Active = key is not null, Y = -88, MaxWidth = 1200 });
    }

    private void CountDown(long until, float x)
    {
        m_Until = until;
        m_Panel.Add(new Image("icons/clock", 44) { Position = new Vector2(x, -30) });
        m_Time.Position = new Vector2(x + 30, -30);
        m_Panel.Add(m_Time);
    }

    private void ShowTime()
    {
        var left = Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(m_Until));
        m_Time.Text = m_Opens ? Text.Key("STARTS_X", ("TIME_LEFT", left)) : left;
    }
}
