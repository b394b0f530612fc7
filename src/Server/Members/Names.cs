using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Members;

/// <summary>Changes the names of players, at most once in 14 days. Nobody can choose the name of a villager or a guest.</summary>
internal sealed class Names(Services services)
{
    private const long PAUSE_SECONDS = 14 * SecondsIn.DAY;

    /// <summary>Returns when the player may change their name again, in server seconds; 0 if they may now.</summary>
    public long NextChangeOf(int player)
    {
        var due = services.Clock.Due(services.Database.Number($"SELECT renamed_at FROM member WHERE account = {player}"), PAUSE_SECONDS);
        return due > services.Clock.Seconds ? due : 0;
    }

    public CharacterChanged Change(CommandCall call, ChangeCharacter request)
    {
        var player = call.Player.Id;
        if (NextChangeOf(player) > 0) throw new Refusal(RefusalCodes.NAME_TOO_SOON, "It is too early for another name.");
        var isAllowed = ChangeCharacter.CanBeName(request.Nickname) && !IsTaken(LookAlikes.Read(request.Nickname));
        if (isAllowed)
        {
            services.Accounts.Rename(player, request.Nickname);
            services.Get<NoticesFeature>()?.Rename(player, request.Nickname);
            services.Database.Execute($"UPDATE member SET renamed_at = {services.Clock.Seconds} WHERE account = {player}");
            services.Database.Afterwards(() => Announce(player, request.Nickname));
        }
        return new() { NameAllowed = isAllowed, NextNameChangeAllowed = NextChangeOf(player) };
    }

    /// <summary>Shows the new name to everybody who is online, and at the tables where the player sits.</summary>
    private void Announce(int player, string name)
    {
        foreach (var table in services.Floor.Tables) table.Seats.Of(player)?.Name = name;
        if (services.Get<SocialFeature>() is not { } social) return;
        social.Presence.Change(player);
        social.Line.Send(social.Line.Players, ItemCommands.ON_APPEARANCE_CHANGED, new AppearanceUpdateData { UserId = player, Nickname = name });
    }

    private static bool IsTaken(string name) =>
        GuestNames.Has(name) || Villager.All.Any(villager => villager.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
}
