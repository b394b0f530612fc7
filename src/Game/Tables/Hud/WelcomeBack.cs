using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Tables;

/// <summary>Tells a player whom the game leads back to his tables, or who has lost his seat meanwhile, what has become of it. Once at each start.</summary>
public sealed class WelcomeBack : Singleton<WelcomeBack>
{
    private IReadOnlyList<OpenTable> m_Kept = [];

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Take);
        Hear(GamesControllerEvents.OnGameStarted, Await);
    }

    private void Take(GameData data)
    {
        m_Kept = data.Told.Tables;
        if (data.Told.HasLostSeat) PopupManager.Instance.EnqueuePopup(new MessagePopupParams { Title = Text.Key("INACTIVE"), Message = Text.Key("kicked_for_inactive") });
    }

    private void Await(BaseGame game)
    {
        if (!game.Tournament.IsTutorial && m_Kept.Any(table => $"{table.GameId}" == game.GameId)) game.Table.Events.OnEntered += () => Greet(game);
    }

    private void Greet(BaseGame game)
    {
        // Who has no chips left, or has ended in a cup meanwhile, is told that by the table.
        if (m_Kept.Count == 0 || game.Table.Seats.User is not { IsRebuying: false } user || user is { UserChips: 0, HasCards: false } && game.Table.HasBegun) return;
        var words = m_Kept.Any(static table => table.IsHandVoid) ? "BACK_AFTER_VOID_HAND"
            : m_Kept.Count == 1 && user.HasCards ? "BACK_IN_HAND"
            : "SEAT_AND_CHIPS_ARE_KEPT";
        m_Kept = [];
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = "welcome back",
            Importance = ImportanceLevel.High,
            FireTime = TimeManager.Instance.ServerTime,
            Title = Text.Key("WELCOME_BACK"),
            Message = Text.Key(words),
            IsFleeting = true,
        });
    }
}
