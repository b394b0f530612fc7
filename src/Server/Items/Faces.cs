using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Items;

/// <summary>The faces of players and villagers. Players who haven't chosen a face have one that follows from their account number.</summary>
internal sealed class Faces(Services services, ItemsFeature items)
{
    public const string STORAGE = "CREATE TABLE appearance (account INTEGER PRIMARY KEY REFERENCES account (id), avatar INTEGER NOT NULL) STRICT";

    private readonly ItemData[] m_Free = [.. items.Catalogue.All.Where(static item => item is { AppearanceType: AppearanceTypes.AVATAR, IsEverybodys: true })];

    public ItemData Of(int player)
    {
        var worn = Villager.Find(player)?.Avatar ?? services.Database.Number($"SELECT avatar FROM appearance WHERE account = {player}");
        return items.Catalogue.Find(worn) ?? m_Free[player % m_Free.Length];
    }

    /// <summary>Adds the player's face to the user part of the game data or of a profile.</summary>
    public void Show(int player, JsonObject about)
    {
        var face = Of(player);
        new WornPortrait { Address = face.ImageUrl, Item = face.ItemId }.AddTo(about);
    }

    public AvatarSelected Select(CommandCall call, SelectAvatar request)
    {
        var player = call.Player.Id;
        if (items.Catalogue.Find(request.ItemId) is not { AppearanceType: AppearanceTypes.AVATAR } face) return new();
        if (!items.Owns(player, face.ItemId)) return new() { Message = new() { MessageCode = AvatarRefusal.NOT_OWNED } };
        services.Database.Execute($"INSERT OR REPLACE INTO appearance (account, avatar) VALUES ({player}, {face.ItemId})");
        services.Database.Afterwards(() =>
        {
            foreach (var table in services.Floor.Tables) table.Seats.Of(player)?.Picture = face.ImageUrl;
        });
        services.Get<NoticesFeature>()?.Redraw(player, face);
        if (services.Get<SocialFeature>()?.Line is { } line)
            line.Send(line.Players, ItemCommands.ON_APPEARANCE_CHANGED, new AppearanceUpdateData { UserId = player, AvatarUrl = face.ImageUrl });
        return new() { Success = true, ItemId = face.ItemId };
    }

    /// <summary>
    /// Shows a player's new level to the others at their tables, after the result of the hand that has brought it. If the number changed
    /// earlier, the winner of a cup would be known before the last card.
    /// </summary>
    public void ShowLevel(int player) => services.Database.Afterwards(() =>
    {
        var level = services.Purse.Of(player).Level;
        Table[] tables = [.. services.Floor.Tables.Where(table => table.Seats.Of(player) is not null)];
        foreach (var table in tables) table.Seats.Of(player)?.Level = level;
        GameLoop.Start(async () =>
        {
            // The hand has only been stored so far. Its result joins the waiting messages right after this.
            await Task.Yield();
            foreach (var table in tables) await table.Announcer.Rest();
            services.Get<SocialFeature>()?.Line.Send(
                services.Floor.CompanyOf(player).Select(static other => other.UserID),
                ItemCommands.ON_APPEARANCE_CHANGED,
                new AppearanceUpdateData { UserId = player, Level = level });
        });
    });

    /// <summary>
    /// Sends the player the looks of everybody at their tables. Faces, rings, names or levels may have changed while the player's connection was
    /// down.
    /// </summary>
    public void CatchUp(int player)
    {
        if (services.Get<SocialFeature>()?.Line is not { } line) return;
        foreach (var other in services.Floor.CompanyOf(player))
            line.Send(player, ItemCommands.ON_APPEARANCE_CHANGED, new AppearanceUpdateData
            {
                UserId = other.UserID,
                AvatarUrl = other.UserAvatarURL,
                Nickname = other.UserName,
                RingId = other.UserRingID,
                RingAmount = other.UserRingCount,
                Level = other.UserLevel,
            });
    }
}
