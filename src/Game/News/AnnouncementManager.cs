using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Coupons;
using Quillfern.Game.Notices;
using Quillfern.Game.Promotions;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.News;

/// <summary>
/// Manages the articles of the village's news, and knows which of them the player has read. After a log-in, an unread article opens as a popup
/// or arrives as a letter, but not for beginners. Each letter is shown once, and then stays in the letter box.
/// </summary>
public sealed class AnnouncementManager : PlayerManager<AnnouncementManager>
{
    private const float LONGEST_WAIT = 5;

    private IReadOnlyList<Announcement> m_Announcements = [];
    private long m_AskedAt = long.MaxValue;

    /// <summary>
    /// Raised when the articles have been loaded, when one has been removed, and when one has been read. Not raised when an article's time
    /// begins or ends.
    /// </summary>
    public readonly Event Changed = new();

    /// <summary>Whether the server has sent a list of articles since the player last opened the paper.</summary>
    public bool HasNewList { get; private set; }

    /// <summary>The current articles, the newest first.</summary>
    public IReadOnlyList<Announcement> Announcements => [.. m_Announcements.Where(IsCurrent)];

    public int UnreadAnnouncements => Announcements.Count(news => !IsRead(news));

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>
    /// Whether the player has read the article. An article that appears daily counts as unread again after every 24 hours since its start
    /// time, and one that appears at every log-in after the next log-in.
    /// </summary>
    public bool IsRead(Announcement news) => IsRecorded(KeyOf(news), news);

    /// <summary>Called when the player has opened the paper.</summary>
    public void MarkListAsSeen() => HasNewList = false;

    public void MarkAsRead(Announcement news)
    {
        SaveAndLoadProxy.Instance.SaveLong(KeyOf(news), Now);
        NotificationManager.Instance.RemoveNotification(KeyOf(news));
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        HearAny(LoadEvents.OnGameDataRead, Load);
        Hear(GameEventsEvents.OnGameEventUpdated, Handle);
        Hear(CouponManager.Instance.Redeemed, RemoveCoupon);
        Hear(PromotionMessageEvents.OnMessageShown, MarkAsRead);
    }

    /// <summary>Marks an article with the same words as a promotion that the player has seen. No letter needs to announce it any more.</summary>
    private void MarkAsRead(PromotionMessageData promotion)
    {
        foreach (var news in Announcements)
            if (news.Body == promotion.Sign.Label) MarkAsRead(news);
    }

    /// <summary>Removes the article about a coupon that has been redeemed.</summary>
    private void RemoveCoupon(string coupon)
    {
        foreach (var news in m_Announcements.Where(news => coupon.Equals(news.Extras.CouponCode, StringComparison.OrdinalIgnoreCase)).ToArray())
        {
            m_Announcements = [.. m_Announcements.Where(other => other != news)];
            NotificationManager.Instance.RemoveNotification(KeyOf(news));
            Changed.Raise();
        }
    }

    /// <summary>Requests the news after the log-in. Other popups and letters wait for it, but only seconds.</summary>
    private async void Load()
    {
        using var hold = PopupManager.Instance.HoldQueue(Arrival.Announcement);
        await Task.WhenAny(Ask(), Waits.WaitForSeconds(LONGEST_WAIT, DestroyToken));
    }

    /// <summary>
    /// Requests the news again when an event begins while the game is running, since there may be an article about it. Not needed at the
    /// end of a day, when the game restarts anyway.
    /// </summary>
    private void Handle(GameEvent one)
    {
        if (one.State == GameEventState.Active && one.Data.StartDate > m_AskedAt && !NewDay.Instance.IsDue) _ = Ask();
    }

    private async Task Ask()
    {
        m_AskedAt = Now;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetAnnouncements());
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result.Announcements);
    }

    internal void Apply(IReadOnlyList<Announcement> announcements)
    {
        var known = m_Announcements.Select(static news => news.Id).ToHashSet();
        m_Announcements = [.. announcements.OrderByDescending(static news => news.StartTime)];
        HasNewList = true;
        foreach (var news in m_Announcements)
            if (news.Frequency == Announcement.EVERY_LOGIN && !known.Contains(news.Id))
                foreach (var key in (ReadOnlySpan<string>)[KeyOf(news), LetterKeyOf(news)]) SaveAndLoadProxy.Instance.Delete(key);
        Changed.Raise();
        if (UserManager.Instance.Information.Level < Announcement.LEVEL_WITH_LETTERS)
        {
            // Otherwise, the letters about all these articles would come one after the other as soon as the player gets letters.
            foreach (var news in Announcements) SaveAndLoadProxy.Instance.SaveLong(LetterKeyOf(news), Now);
            return;
        }
        var unread = Announcements.Where(news => !known.Contains(news.Id) && !IsRead(news)).ToLookup(static news => news.HasPriority);
        foreach (var news in unread[true]) PopupManager.Instance.EnqueuePopup(new Poster(news), Arrival.Announcement);
        foreach (var news in unread[false]) NotificationManager.Instance.EnqueueNotification(LetterOf(news));
    }

    private static bool IsCurrent(Announcement news) => Now >= news.StartTime && Now < news.EndTime;

    /// <summary>Whether something has been recorded about the article that still counts, as <see cref="IsRead"/> describes it.</summary>
    private static bool IsRecorded(string key, Announcement news)
    {
        const int DAY = TimeManager.TIME_ONE_DAY_IN_SECONDS;
        return SaveAndLoadProxy.Instance.LoadLong(key) is > 0 and var at
            && (news.Frequency != Announcement.DAILY || (Now - news.StartTime) / DAY <= (at - news.StartTime) / DAY);
    }

    private static Notification LetterOf(Announcement news) => new()
    {
        ID = KeyOf(news),
        // By this time, the letter box knows later which letters the player has seen there.
        FireTime = 1_000d * news.StartTime,
        // An earlier version stored -1 for an article whose letter it had shown.
        Shown = IsRecorded(LetterKeyOf(news), news) || SaveAndLoadProxy.Instance.LoadLong(KeyOf(news)) < 0,
        WhenGone = () => SaveAndLoadProxy.Instance.SaveLong(LetterKeyOf(news), Now),
        EndTime = 1_000d * news.EndTime,
        IsInBox = true,
        WaitsForLobby = true,
        Title = Text.Key(news.Headline),
        Message = Text.Key("TAP_CHECK_OUT_ANNOUNCEMENT"),
        Icon = static size => new Image("icons/megaphone", size * 0.8f),
        Action = () => PopupManager.Instance.Show(new Paper(news)),
        Buttons = [new(Text.Key("SHOW_NEWS"), "ui/btn_blue_small", () => PopupManager.Instance.Show(new Paper(news)))],
        IsTrue = () => !IsPlayed(news),
    };

    /// <summary>
    /// Whether the player is sitting at a table that the article is about, and so has already found it. Called in each frame while a letter
    /// about the article waits.
    /// </summary>
    private static bool IsPlayed(Announcement news)
    {
        var games = GamesController.Instance.Games;
        for (var i = 0; i < games.Count; i++)
            if (news.Extras.TemplateIds.Contains(games[i].Tournament.Template.WorldTemplateId)) return true;
        return false;
    }

    /// <summary>
    /// Returns the key under which the time is saved at which the article's letter was shown, or the article was in a beginner's paper.
    /// </summary>
    private static string LetterKeyOf(Announcement news) => KeyOf(news) + "_letter";

    private static string KeyOf(Announcement news) => string.Create(CultureInfo.InvariantCulture, $"Announcement_{news.Id}");
}
