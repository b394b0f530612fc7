using Quillfern.Protocol.Members;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;

namespace Quillfern.Server.Members;

/// <summary>
/// Connects an address to a player. If somebody else already logs in with the address, a guest chooses which of the two players to go on
/// with. The other player becomes the guest of this device, so that neither is lost.
/// </summary>
internal sealed class ProfileChoices(Services services, EmailAccounts emails)
{
    private const int SECONDS_TO_CHOOSE = 60 * 60;
    public const long GIFT = 10_000;

    private readonly Dictionary<int, Offer> m_Offers = [];

    /// <param name="Proof">A secret that only the player who was shown the choice knows.</param>
    private sealed record Offer(string Proof, string Address, int Other, long MadeAt);

    /// <summary>
    /// Connects the address, or offers a choice between two players. Returns null for a player who already has another address: each purse
    /// has only one address, so that the owner of its password can always reclaim it.
    /// </summary>
    public AccountConnected? Connect(int player, string address)
    {
        if (emails.Of(player) is { Count: > 0 } own && !own.Contains(address)) return null;
        if (emails.PlayerOf(address) is { } other && other != player) return Ask(player, other, address);
        emails.Connect(address, player);
        return new() { Result = AccountConnected.CONNECTED, Provider = EmailCredentials.PROVIDER, Chips = GiveOnce(player) };
    }

    public ProfileChosen Choose(CommandCall call, ChooseProfile request)
    {
        var player = call.Player.Id;
        if (!m_Offers.Remove(player, out var offer) || offer.Proof != request.VerificationToken || request.UserId != player && request.UserId != offer.Other
            || services.Clock.Due(offer.MadeAt, SECONDS_TO_CHOOSE) <= services.Clock.Seconds
            || emails.Of(player).Count > 0 || emails.PlayerOf(offer.Address) != offer.Other
            // The player has proved with a password that the address is theirs. That password was replaced after the choice was offered.
            || emails.ChangedAt(offer.Address) > offer.MadeAt
            || request.UserId == player && emails.ReclaimableUntil(offer.Address) > 0) return new();
        if (request.UserId == player)
        {
            emails.Connect(offer.Address, player);
            services.Accounts.SwapSecrets(player, offer.Other);
        }
        return new() { Result = true, UserId = request.UserId, Chips = request.UserId == player ? GiveOnce(player) : 0 };
    }

    /// <summary>Returns the chips that the player would get for their first address; 0 if they have already got them.</summary>
    public long GiftFor(int player) => services.Database.Number($"SELECT signed_at FROM member WHERE account = {player}") > 0 ? 0 : GIFT;

    /// <summary>Pays a player for their first address. Returns the chips; 0 if they have already got them.</summary>
    public long GiveOnce(int player)
    {
        if (services.Database.Execute($"UPDATE member SET signed_at = {services.Clock.Seconds} WHERE account = {player} AND signed_at = 0") == 0) return 0;
        services.Purse.Give(player, Prize.Chips(GIFT));
        return GIFT;
    }

    private AccountConnected Ask(int player, int other, string address)
    {
        var offer = m_Offers[player] = new(Secret.Create(), address, other, services.Clock.Seconds);
        return new()
        {
            Result = AccountConnected.CHOOSE_PROFILE,
            Provider = EmailCredentials.PROVIDER,
            VerificationToken = offer.Proof,
            KeptUntil = emails.ReclaimableUntil(address),
            Profiles = [Describe(player), Describe(other)],
        };
    }

    public ChooseAccountData Describe(int player)
    {
        var people = services.Get<SocialFeature>()?.People ?? new(services.Accounts);
        var person = people.Find(player) ?? throw new ArgumentException($"There is no player {player}.");
        return new()
        {
            UserID = player,
            NickName = person.Name,
            Chips = person.Chips,
            Level = person.Level,
            LastTimePlayed = services.Database.Number($"SELECT seen_at FROM member WHERE account = {player}"),
            AvatarURL = person.Picture,
            AvatarID = person.Avatar,
        };
    }
}
