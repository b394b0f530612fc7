using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Notices;

/// <summary>Sends players a gift on their first day, and another one when they come back after a week or more.</summary>
internal sealed class WelcomeGifts(Services services, NoticesFeature notices)
{
    public static IReadOnlyList<string> Storage { get; } =
        ["CREATE TABLE last_visit (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT", .. Rations.TakeOver(VISIT, "day")];

    private const string VISIT = "last_visit";
    private const int FIRST = 5, BACK = 10;
    private const int DAYS_AWAY = 7;

    /// <summary>Sends the gift that is due, if any. Called whenever a player's game loads.</summary>
    public void Greet(int player)
    {
        var last = services.Rations.DayOf(player, VISIT);
        if (!services.Rations.TryTake(player, VISIT)) return;
        // Earlier servers didn't store visits. A player without a stored visit may have played long ago, so the age of the account decides.
        var away = last > 0 ? services.Days.Today(player) - last : services.Days.Since(player, services.Accounts.Get(player).CreatedAt);
        if (last == 0 && away == 0) Send(player, FIRST, "GIFT_FOR_YOU", "GIFT_WELCOME");
        else if (away >= DAYS_AWAY) Send(player, BACK, "GIFT_GOOD_TO_SEE_YOU", "GIFT_FOR_COMING_BACK");
    }

    /// <summary>Counts a hand as a visit, since a game can stay open for days after the log-in.</summary>
    public void RecordVisit(int player) => services.Rations.TryTake(player, VISIT);

    private void Send(int player, int units, string title, string message) => notices.Send(player, new Notice
    {
        Type = Notice.CUSTOM_GIFT,
        User = new() { Title = title },
        Message = message,
        Request = new(Prize.Chips(units * PrizeUnit.For(services.Accounts.Get(player)))),
    });
}
