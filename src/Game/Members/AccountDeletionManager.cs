using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges.Outside;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Login;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Leads out of the game for good, and back in again while there is time.</summary>
public sealed class AccountDeletionManager : Singleton<AccountDeletionManager>
{
    private const string WORD = "DELETE";

    /// <summary>Under which the day is kept on which the server forgets a player.</summary>
    private const string DAY = "deletedAt";

    private Farewell? m_Farewell;

    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;
    private static IPopupManager Popups => PopupManager.Instance.ActivePopupManager;

    /// <summary>Asks three times, the last time for a word.</summary>
    public static void StartDeletionProcess() => Popups.Show(new DeletionQuestion(() => Popups.Show(new DecisionPopupParams
    {
        Title = Text.Key("DELETE_ACCOUNT"),
        Message = Text.Key("DELETE_ACCOUNT_CONFIRMATION_INFO"),
        YesText = Text.Key("DELETE"),
        NoText = Text.Key("STAY"),
        YesPicture = "ui/btn_red",
        YesAction = static () => Popups.Show(new ConfirmInput(
            Text.Key("CONFIRM_DELETION"), Text.Key("DELETE_ACCOUNT_LAST_WORD"), Text.Key("DELETE_ACCOUNT_TYPE_DELETE_INFO"), WORD, Text.Key("DELETE"),
                Text.Key("STAY"),
            "account/suitcase", Instance.RequestAccountDeletion)),
    })));

    /// <summary>The player can only go on by staying. Asked again when the server doesn't take it back.</summary>
    /// <param name="letOtherIn">For a guest, who may be somebody else. Null for who has proved who he is.</param>
    public static void StartCancellationProcess(long deletedAt, Action onCancel, Func<Task>? letOtherIn) =>
        PopupManager.Instance.Show(new PendingDeletion(deletedAt, onCancel, letOtherIn));

    /// <summary>From that day on nothing of the signed-in player is left here either.</summary>
    /// <param name="deletedAt">Server seconds; 0 for who stays.</param>
    public static void NoteDay(long deletedAt)
    {
        if (deletedAt > 0) SaveAndLoadProxy.Instance.SaveLong(DAY, deletedAt);
        else SaveAndLoadProxy.Instance.Delete(DAY);
    }

    /// <summary>Whether the account stays.</summary>
    public static async Task<bool> Cancel()
    {
        var reply = await Line.Ask(new CancelAccountDeletion());
        if (reply.IsResult(out var cancelled) && cancelled.Success)
        {
            NoteDay(0);
            return true;
        }
        Log.Warning("The deletion of the account couldn't be cancelled.");
        if (reply.IsAnswered && reply.Kind != ReplyKind.Refused) ErrorManager.Instance.ShowSomethingWentWrong();
        return false;
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnConfigLoaded, ClearRooms);
        Hear(GameEvents.OnShowLoginScreen, SayFarewell);
    }

    /// <summary>What was told to services stands there for all players, and no line says for whom: nobody reads it, so all of it goes.</summary>
    private static void ClearRooms()
    {
        var store = SaveAndLoadProxy.Instance.Plain;
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        foreach (var key in store.Keys.Where(key => key.StartsWith(DAY + "_", StringComparison.Ordinal) && store.Get(key, long.MaxValue) <= now))
        {
            foreach (var own in store.Keys.Where(own => own.EndsWith(key[DAY.Length..], StringComparison.Ordinal))) store.Delete(own);
            ServiceRecorder.DeleteAll();
            Log.Info("A player has left for good, and what was kept for him here has gone.");
        }
    }

    private async Task RequestAccountDeletion()
    {
        var reply = await Line.Ask(new RequestAccountDeletion());
        if (IsDestroyed || reply.HasToldWhy) return;
        if (!reply.IsResult(out var asked) || !asked.Success)
        {
            Log.Warning("The account couldn't be deleted.");
            ErrorManager.Instance.ShowSomethingWentWrong();
            return;
        }
        NoteDay(asked.DeletedAt);
        if (GameManager.Instance.LoginType == LoginType.Guest) DeviceGuests.PutFirst(DeviceGuests.All[0] with { LeavesAt = asked.DeletedAt });
        m_Farewell = new(asked.DeletedAt, GameManager.Instance.LoginType == LoginType.Email);
        ApplicationManager.Instance.Logout();
    }

    private void SayFarewell()
    {
        if (m_Farewell is not { } farewell) return;
        m_Farewell = null;
        PopupManager.Instance.Show(farewell);
    }
}
