using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Notices;

/// <summary>
/// What happens when a player accepts or deletes a letter of one type. Accepting returns false if it isn't possible any more.
/// </summary>
public sealed record NoticeKind(Func<int, Notice, bool>? Accept = null, Action<int, Notice>? Decline = null);

/// <summary>Letters to players. A letter is kept until its player accepts or deletes it, or until the server withdraws it.</summary>
public sealed class NoticesFeature : Feature
{
    private readonly Services m_Services;
    private readonly SocialLine? m_Line;
    private readonly WelcomeGifts m_Gifts;

    public NoticesFeature(Services services)
    {
        m_Services = services;
        m_Line = services.Get<SocialFeature>()?.Line;
        m_Gifts = new(services, this);
    }

    public override string Name => "notices";

    public override IReadOnlyList<string> Storage =>
    [
        // Numbers are never used again, because clients recognise letters by them.
        "CREATE TABLE notice (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL REFERENCES account (id), body TEXT NOT NULL) STRICT",
        "CREATE INDEX notice_account ON notice (account)",
        .. WelcomeGifts.Storage,
    ];

    /// <summary>
    /// By the type of a letter, what happens when a player accepts or deletes it. Features add the types for which something happens.
    /// </summary>
    public Dictionary<string, NoticeKind> Kinds { get; } = [];

    public override void Begin() => Kinds[Notice.CUSTOM_GIFT] = Kinds[Notice.FREE_GIFT] = new(Accept: (player, notice) =>
    {
        if (notice.Request.Gift is { } gift) m_Services.Purse.Give(player, gift);
        return true;
    });

    public override void AddTo(Commands commands)
    {
        commands.On<GetNotifications, NotificationsResult>((call, _) => new() { Notifications = Deliver(call.PlayerId) });
        commands.On<DeleteNotification, NotificationDeleted>((call, request) => Delete(call.PlayerId, request.Id));
        commands.On<AcceptRequest, RequestAccepted>((call, request) => Accept(call.PlayerId, request.Id));
    }

    public override void AddGameData(Account player, JsonObject gameData) => m_Gifts.Greet(player.Id);

    public override void Count(PlayedHand hand)
    {
        foreach (var player in hand.Players) m_Gifts.RecordVisit(player.Player);
    }

    /// <summary>Withdraws the letters that the player has written to others, since each contains their name.</summary>
    public override void DeletePlayer(int player)
    {
        foreach (var reader in m_Services.Database.Query(
            $"DELETE FROM notice WHERE body ->> '$.userParams.user_id' = {player} RETURNING account", static row => row.GetInt32(0)))
            ReportChange(reader);
    }

    public override void Audit(int player, JsonObject ledger) =>
        ledger["letters"] = new JsonArray([.. Of(player).Select(static notice => (JsonNode)notice.Id)]);

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "notice") return null;
        Send(order.Int("userId"), HttpRecord.Read<Notice>(order.Member("notification")));
        return [];
    }

    /// <summary>Stores a letter, and tells the player's game about it.</summary>
    /// <returns>The number of the letter; 0 for a villager, who gets none.</returns>
    public int Send(int player, Notice notice)
    {
        if (Villager.Find(player) is not null) return 0;
        notice.Time = m_Services.Clock.Milliseconds;
        if (notice is { Type: Notice.CUSTOM_GIFT, Message: "" }) notice.Message = WordsFor(notice.Request);
        var id = (int)m_Services.Database.Number($"INSERT INTO notice (account, body) VALUES ({player}, {JsonText.Print(notice.ToJson())}) RETURNING id");
        ReportChange(player);
        return id;
    }

    /// <summary>Sends a letter instead of the player's earlier ones of its type, so that letters that say the same don't pile up.</summary>
    public void Renew(int player, Notice notice)
    {
        m_Services.Database.Execute($"DELETE FROM notice WHERE account = {player} AND body ->> '$.type' = {notice.Type}");
        Send(player, notice);
    }

    public IReadOnlyList<Notice> Of(int player) => m_Services.Database.Query($"SELECT id, body FROM notice WHERE account = {player} ORDER BY id", row =>
    {
        var notice = HttpRecord.Read<Notice>(JsonText.Parse(row.GetString(1)));
        notice.Id = row.GetInt32(0);
        if (notice.User.ReceiptUrl.Length > 0) notice.User.ReceiptUrl = m_Services.Pages() + notice.User.ReceiptUrl;
        return notice;
    });

    /// <summary>Deletes a letter that isn't needed any more.</summary>
    public void Withdraw(int player, int id)
    {
        if (m_Services.Database.Execute($"DELETE FROM notice WHERE id = {id} AND account = {player}") > 0) ReportChange(player);
    }

    /// <summary>Deletes the player's letters of these types about an item.</summary>
    public void WithdrawAbout(int player, int item, params string[] types)
    {
        foreach (var notice in Of(player))
            if (types.Contains(notice.Type) && notice.Request.RewardValue == item) Withdraw(player, notice.Id);
    }

    /// <summary>
    /// Deletes the letters of these types that the player has had for a day. Letters appear on the screen after each log-in, so those that need
    /// no answer must not pile up.
    /// </summary>
    public void DeleteOld(int player, params IEnumerable<string> types)
    {
        foreach (var type in types)
            m_Services.Database.Execute($"""
                DELETE FROM notice WHERE account = {player} AND body ->> '$.type' = {type}
                    AND body ->> '$.deliveredAt' <= {m_Services.Clock.Seconds - SecondsIn.DAY}
                """);
    }

    /// <summary>Deletes all letters of one type that a club has sent.</summary>
    public void WithdrawAll(string type, int club)
    {
        foreach (var player in m_Services.Database.Query($"""
            DELETE FROM notice WHERE body ->> '$.type' = {type} AND body ->> '$.userParams.team_id' = {club} RETURNING account
            """, static row => row.GetInt32(0)))
            ReportChange(player);
    }

    /// <summary>Returns the key of a text that says what a letter brings.</summary>
    private static string WordsFor(NotificationGameDetails gift) => gift.RewardType switch
    {
        Prize.CHIPS => "GIFT_CHIPS_FROM_VILLAGE",
        Prize.BOARD_MONEY => "GIFT_MONEY_FROM_VILLAGE",
        _ => "GIFT_ITEM_FROM_VILLAGE",
    };

    /// <summary>Changes a player's name in the letters that they have written.</summary>
    public void Rename(int sender, string name) => Change(sender, new() { Name = name });

    /// <summary>Changes a player's portrait in the letters that they have written.</summary>
    public void Redraw(int sender, ItemData face) => Change(sender, new() { AvatarURL = face.ImageUrl, AvatarID = face.ItemId });

    /// <param name="now">The sender's new data. What is left out stays as it is.</param>
    private void Change(int sender, NotificationUserDetails now)
    {
        var change = JsonText.Print(new JsonObject { ["userParams"] = now.ToJson() });
        foreach (var player in m_Services.Database.Query($"""
            UPDATE notice SET body = json_patch(body, {change}) WHERE body ->> '$.userParams.user_id' = {sender} RETURNING account
            """, static row => row.GetInt32(0)))
            ReportChange(player);
    }

    private void ReportChange(int player) => m_Line?.Send(player, NoticeEvents.ON_UPDATED, new EmptyRecord());

    /// <summary>Returns the player's letters, and stores when each of them was delivered first.</summary>
    private IReadOnlyList<Notice> Deliver(int player)
    {
        m_Services.Database.Execute($"""
            UPDATE notice SET body = json_set(body, '$.deliveredAt', {m_Services.Clock.Seconds})
                WHERE account = {player} AND body ->> '$.deliveredAt' IS NULL
            """);
        return Of(player);
    }

    private NotificationDeleted Delete(int player, int id)
    {
        if (Claim(player, id) is { } notice) Kinds.GetValueOrDefault(notice.Type)?.Decline?.Invoke(player, notice);
        return new();
    }

    private RequestAccepted Accept(int player, int id)
    {
        var notice = Claim(player, id);
        return new()
        {
            Id = id,
            Type = notice?.Type ?? "",
            IsDone = notice is not null && Kinds.GetValueOrDefault(notice.Type)?.Accept?.Invoke(player, notice) == true,
        };
    }

    /// <summary>
    /// Returns a letter and deletes it. The caller must give the letter's gift in the same transaction, so that nobody gets the gift twice.
    /// </summary>
    private Notice? Claim(int player, int id)
    {
        var notice = Of(player).FirstOrDefault(notice => notice.Id == id);
        m_Services.Database.Execute($"DELETE FROM notice WHERE id = {id} AND account = {player}");
        return notice;
    }
}
