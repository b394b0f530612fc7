using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>Has the player's stamp card. The server adds a stamp with each purchase.</summary>
public sealed class StampCardManager : PlayerManager<StampCardManager>
{
    public StampCardData StampCardData { get; private set; } = new();

    /// <summary>Raised when the stamp card has been updated. The value is the number of stamps before the update.</summary>
    public readonly Event<int> Updated = new();

    /// <summary>Exchanges a full card for its reward.</summary>
    public async Task ClaimStampCard()
    {
        if (StampCardData is not { IsClaimable: true, AchievementId: var card, Reward: var reward }) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimAchievement { AchievementId = card });
        if (IsDestroyed || !reply.IsResult(out var claimed)) return;
        Apply(StampCardData.Of(claimed.NextAchievement));
        PopupManager.Instance.Show(Reward.Of(reward, Text.Key("STAMP_CARD_FULL")));
    }

    internal void Apply(StampCardData card)
    {
        var before = StampCardData.StampsEarned;
        StampCardData = card;
        Updated.Raise(before);
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(ShopEvents.OnTransactionCompleted, Stamp);
    }

    private void Apply(GameData data) => Apply(StampCardData.Of(
        data.All.Objects(AchievementData.LIST).Select(HttpRecord.Read<AchievementData>).FirstOrDefault(static one => one.Type == StampCardData.TYPE)));

    private void Stamp(PaymentLogged delivery)
    {
        if (delivery.Goods.StampCard is { } card) Apply(StampCardData.Of(card));
        else if (delivery.Credited) Apply(StampCardData with { StampsEarned = StampCardData.StampsEarned + 1 });
    }
}
