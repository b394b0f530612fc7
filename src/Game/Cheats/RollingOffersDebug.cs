using System.Globalization;
using System.Text;
using Quillfern.Engine.Ui;
using Quillfern.Game.GiftTrain;
using Quillfern.GameBase.Core.Events;
using Quillfern.Protocol.GiftTrain;

namespace Quillfern.Game.Cheats;

/// <summary>
/// Shows the wagons of a gift train as text. It is the train that was first in the list when this popup opened. The links claim or buy wagons.
/// The server always gives the free wagon whose turn it is.
/// </summary>
public sealed class RollingOffersDebug : DebugPanel
{
    private const string CLAIM = "claim_";

    private RollingOfferController? m_Train;
    private string m_LastAction = "";

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, UpdateDebug);
        Hear(RollingOffersEvents.OnTrainsChanged, OnRollingOfferUpdated);
    }

    protected override string Write()
    {
        m_Train ??= RollingOffersManager.Instance.GetActiveController();
        var text = new StringBuilder($"<color=#8FC8FF>Last action: {m_LastAction}</color><br>");
        if (m_Train is not { Offer: var offer } train) return text.ToString();
        text.Append(CultureInfo.InvariantCulture, $"{Text.Escape(train.Promotion.Title)} | Layout: {offer.Layout} | rollingOfferId: {offer.RollingOfferId} | ")
            .Append(CultureInfo.InvariantCulture, $"tickets: {offer.BonusMeter.CurrentProgress} of {offer.BonusMeter.Current?.Target} | ")
            .Append(CultureInfo.InvariantCulture, $"time left: {train.SecondsLeft}<br><br>");
        foreach (var wagon in offer.Offers) text.Append(Write(wagon)).Append("<br><br>");
        return text.ToString();
    }

    protected override void FollowLink(string link)
    {
        m_LastAction = link;
        if (m_Train is { } train && train.Offer.Offers.FirstOrDefault(wagon => link == LinkOf(wagon)) is { } wagon) _ = Claim(train, wagon);
    }

    private static string LinkOf(OfferData wagon) => CLAIM + wagon.Id.ToString(CultureInfo.InvariantCulture);

    private static string Write(OfferData wagon)
    {
        var goods = string.Join("<br>", wagon.Rewards.Select(static prize =>
            string.Create(CultureInfo.InvariantCulture, $"[type: {prize.Type}, value: {prize.Value}, amount: {prize.Amount}]")));
        var numbers = string.Create(CultureInfo.InvariantCulture, $"id: {wagon.Id} | packageId: {wagon.PackageId} | index: {wagon.Index}");
        var line = string.Create(CultureInfo.InvariantCulture, $"{numbers} | tickets: {wagon.BonusMeterTokenAmount} | rewards:<br>{goods}");
        return wagon.Claimed ? $"<s>{line}</s> [CLAIMED]" : line + Link(LinkOf(wagon), wagon.IsFree ? " [FREE]" : " [BUY]");
    }

    private async Task Claim(RollingOfferController train, OfferData wagon)
    {
        var rewards = await train.ClaimOffer(wagon, wagon.ClaimWithAds && RollingOfferController.HasAdvert);
        m_LastAction = string.Create(CultureInfo.InvariantCulture, $"claimed: {rewards is not null}, index: {wagon.Index}, rewards: {rewards?.Count}");
        foreach (var reward in rewards ?? []) reward.Fly();
    }

    private void OnRollingOfferUpdated() => UpdateDebug();
}
