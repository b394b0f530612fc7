using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>Tells a player whom the game leads back to his tables, or who has lost his seat meanwhile, what has become of it. Once at each start.</summary>
public sealed class WelcomeBack : Singleton<WelcomeBack>
{
    private readonly List<OpenTable> m_Kept = [];

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Take);
        Hear(GamesControllerEvents.OnGameStarted, Await);
    }

    private void Take(GameData data)
    {
        m_Kept.Clear();
        m_Kept.AddRange(data.Told.Tables);
        if (data.Told.HasLostSeat) PopupManager.Instance.EnqueuePopup(new MessagePopupParams { Title = Text.Key("INACTIVE"), Message = Text.Key("kicked_for_inactive") });
    }

    private void Await(BaseGame game)
    {
        if (game.Tournament.IsTutorial || m_Kept.Find(table => $"{table.GameId}" == game.GameId) is not { } kept) return;
        game.Table.Events.OnEntered.Add(() => Greet(game, kept));
    }

    private void Greet(BaseGame game, OpenTable kept)
    {
        if (!m_Kept.Contains(kept) || game.Table.Seats.User is not { } user) return;
        // Who has no chips left, or has ended in a cup meanwhile, is told that by the table; what has become of his chips is told here.
        var isOut = user.IsRebuying || user is { UserChips: 0, HasCards: false } && game.Table.HasBegun;
        if (isOut && (kept.HandGain == 0 || game.Tournament.IsKnockout)) return;
        var message = kept.HandGain == 0 ? Text.Key(WordsFor(user)) : Text.Key(
            kept.HandGain > 0 ? "BACK_AFTER_HAND_WON" : "BACK_AFTER_HAND_LOST",
            ("AMOUNT", Amounts.StringFormatCurrencyWithoutSymbol(Math.Abs(kept.HandGain))));
        // The other tables have nothing to add but how a hand has ended there.
        m_Kept.RemoveAll(table => table == kept || table.HandGain == 0);
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = $"welcome back {kept.GameId}",
            Importance = ImportanceLevel.High,
            FireTime = TimeManager.Instance.ServerTime,
            Title = Text.Key("WELCOME_BACK"),
            Message = message,
            IsFleeting = true,
        });
    }

    private string WordsFor(PokerPlayerData user) => m_Kept.Exists(static table => table.IsHandVoid) ? "BACK_AFTER_VOID_HAND"
        : m_Kept.Count == 1 && user.HasCards ? "BACK_IN_HAND"
        : "SEAT_AND_CHIPS_ARE_KEPT";
}
