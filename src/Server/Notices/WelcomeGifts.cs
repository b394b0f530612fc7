using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;

namespace Quillfern.Server.Notices;

/// <summary>A gift for the first evening, and one for who comes back after a week or more.</summary>
internal sealed class WelcomeGifts(Services services, NoticesFeature notices)
{
    public const string STORAGE = "CREATE TABLE last_visit (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT";

    private const int FIRST = 5, BACK = 10;
    private const int DAYS_AWAY = 7;

    /// <summary>Called whenever a player has come.</summary>
    public void Greet(int player)
    {
        var (today, last) = (services.Days.Today(player), services.Database.Query($"SELECT day FROM last_visit WHERE account = {player}", static row => row.GetInt64(0)));
        if (last is [var day] && day == today) return;
        services.Database.Execute($"INSERT OR REPLACE INTO last_visit VALUES ({player}, {today})");
        // Visits are noted only since there are such gifts: who has none may be an old friend.
        var away = last.Count > 0 ? today - last[0] : services.Days.Since(player, services.Accounts.Get(player).CreatedAt);
        if (last.Count == 0 && away == 0) Send(player, FIRST, "", "GIFT_WELCOME");
        else if (away >= DAYS_AWAY) Send(player, BACK, "GIFT_GOOD_TO_SEE_YOU", "GIFT_FOR_COMING_BACK");
    }

    private void Send(int player, int units, string title, string message) => notices.Send(player, new Notice
    {
        Type = Notice.CUSTOM_GIFT,
        User = new() { Title = title },
        Message = message,
        Request = new(Prize.Chips(units * PrizeUnit.For(services.Accounts.Get(player)))),
    });
}
