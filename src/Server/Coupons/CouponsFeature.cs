using Quillfern.Protocol.Coupons;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Coupons;

/// <summary>Codes that give items, once to each player. After too many wrong codes, a player has to wait.</summary>
public sealed class CouponsFeature(Services services) : Feature
{
    private const int MOST_WRONG = 10;
    private const int PAUSE_SECONDS = 60 * 60;

    private readonly Dictionary<int, (int Count, long Since)> m_Wrong = [];

    public override string Name => "coupons";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE coupon (account INTEGER NOT NULL REFERENCES account (id), code TEXT NOT NULL, PRIMARY KEY (account, code)) STRICT, WITHOUT ROWID",
        // The first coupon used to have another code.
        "UPDATE coupon SET code = 'FERN-LEAF' WHERE code = 'FERN-2026'",
    ];

    public bool HasUsed(int player, string code) => services.Database.Number($"SELECT 1 FROM coupon WHERE account = {player} AND code = {code}") > 0;

    private ItemCatalogue Items => services.Get<ItemsFeature>()?.Catalogue ?? throw new InvalidOperationException("Coupons need items.");

    public override void AddTo(Commands commands) => commands.On<RedeemCoupon, CouponRedeemed>(Redeem);

    private CouponRedeemed Redeem(CommandCall call, RedeemCoupon request)
    {
        var (player, code) = (call.Player.Id, request.Code.Trim().ToUpperInvariant());
        if (HasToWait(player)) return new() { Message = CouponRefusals.TOO_MANY_TRIES };
        if (!services.Settings.Coupons.TryGetValue(code, out var things))
        {
            var (count, since) = m_Wrong.GetValueOrDefault(player);
            m_Wrong[player] = (count + 1, count == 0 ? services.Clock.Seconds : since);
            return new() { Message = CouponRefusals.UNKNOWN };
        }
        if (services.Database.Execute($"INSERT OR IGNORE INTO coupon (account, code) VALUES ({player}, {code})") == 0)
            return new() { Message = CouponRefusals.USED };
        services.Purse.Give(player, things.Select(thing => Items.Find(thing)?.PrizeFor(call.Player.Level) ?? Prize.Item(thing)));
        return new() { Result = true, ItemIds = things };
    }

    private bool HasToWait(int player)
    {
        if (!m_Wrong.TryGetValue(player, out var wrong)) return false;
        if (services.Clock.Due(wrong.Since, PAUSE_SECONDS) <= services.Clock.Seconds) m_Wrong.Remove(player);
        return m_Wrong.ContainsKey(player) && wrong.Count >= MOST_WRONG;
    }
}
