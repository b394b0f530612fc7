using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Bridges.Outside;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Lets players delete their account. The server waits for some days, in which they can still change their mind.</summary>
public sealed class AccountDeletionManager : Singleton<AccountDeletionManager>
{
    private const string WORD = "DELETE";

    /// <summary>Key under which this device stores the day on which the server deletes a player's account.</summary>
    private const string DAY = "deletedAt";

    private Farewell? m_Farewell;

    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;
    private static PopupManager Popups => PopupManager.Instance;

    /// <summary>
    /// Asks the player three times whether they really want to delete their account. The last time, they have to type a word.
    /// </summary>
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

    /// <summary>
    /// Asks a player who has just logged in whether they want to keep their account. They can't play while it is waiting to be deleted.
    /// </summary>
    /// <param name="letOtherIn">Continues with another guest of this device. Null if the player isn't a guest.</param>
    public static void StartCancellationProcess(long deletedAt, Action onCancel, Func<Task>? letOtherIn) =>
        PopupManager.Instance.Show(new PendingDeletion(deletedAt, onCancel, letOtherIn));

    /// <summary>Stores the day on which the server deletes the account. This device then deletes the player's data as well.</summary>
    /// <param name="deletedAt">Server seconds; 0 if the player stays.</param>
    public static void NoteDay(long deletedAt)
    {
        if (deletedAt > 0) SaveAndLoadProxy.Instance.SaveLong(DAY, deletedAt);
        else SaveAndLoadProxy.Instance.Delete(DAY);
    }

    /// <summary>Cancels the deletion. Returns whether the account stays.</summary>
    public static async Task<bool> Cancel()
    {
        var reply = await Line.Ask(new CancelAccountDeletion());
        if (reply.IsResult(out var cancelled) && cancelled.Success)
        {
            NoteDay(0);
            return true;
        }
        Log.Warning("The deletion of the account couldn't be cancelled.");
        if (reply.IsAnswered && reply.Kind != ReplyKind.Refused) PopupManager.Instance.ShowSomethingWentWrong();
        return false;
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnConfigLoaded, ClearRooms);
        Hear(GameEvents.OnShowLoginScreen, SayFarewell);
    }

    /// <summary>
    /// Deletes this device's data about players whose accounts the server has deleted. The records for outside services don't say to which
    /// player they belong, so all records are deleted.
    /// </summary>
    private static void ClearRooms()
    {
        var store = SaveAndLoadProxy.Instance.Plain;
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        foreach (var key in store.Keys.Where(key => key.StartsWith(DAY + "_", StringComparison.Ordinal) && store.Get(key, long.MaxValue) <= now))
        {
            foreach (var own in store.Keys.Where(own => own.EndsWith(key[DAY.Length..], StringComparison.Ordinal))) store.Delete(own);
            ServiceRecorder.DeleteAll();
            Log.Info("A player's account has been deleted, and so has their data on this device.");
        }
    }

    private async Task RequestAccountDeletion()
    {
        var reply = await Line.Ask(new RequestAccountDeletion());
        if (IsDestroyed || reply.IsExplained) return;
        if (!reply.IsResult(out var asked) || !asked.Success)
        {
            Log.Warning("The account couldn't be deleted.");
            PopupManager.Instance.ShowSomethingWentWrong();
            return;
        }
        NoteDay(asked.DeletedAt);
        if (Session.Instance.LoginType == LoginType.Guest) DeviceGuests.RecordLeaving(asked.DeletedAt);
        m_Farewell = new(asked.DeletedAt, Session.Instance.LoginType == LoginType.Email);
        Session.Instance.Logout();
    }

    private void SayFarewell()
    {
        if (m_Farewell is not { } farewell) return;
        m_Farewell = null;
        PopupManager.Instance.Show(farewell);
    }
}
