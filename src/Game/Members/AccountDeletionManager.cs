using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Login;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Leads out of the game for good, and back in again while there is time.</summary>
public sealed class AccountDeletionManager : Singleton<AccountDeletionManager>
{
    private const string WORD = "DELETE";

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
            Text.Key("CONFIRM_DELETION"), Text.Key("DELETE_ACCOUNT_LAST_WORD"), Text.Key("DELETE_ACCOUNT_TYPE_DELETE_INFO"), WORD, Text.Key("DELETE"), Text.Key("STAY"),
            "account/suitcase", Instance.RequestAccountDeletion)),
    })));

    /// <summary>The player can only go on by staying. Asked again when the server doesn't take it back.</summary>
    public static void StartCancellationProcess(long deletedAt, Action onCancel) => PopupManager.Instance.Show(new PendingDeletion(deletedAt, onCancel));

    /// <summary>Whether the account stays.</summary>
    public static async Task<bool> Cancel()
    {
        var reply = await Line.Ask(new CancelAccountDeletion());
        if (reply.IsResult(out var cancelled) && cancelled.Success) return true;
        Log.Warning("The deletion of the account couldn't be cancelled.");
        return false;
    }

    protected override void OnCreate() => Hear(GameEvents.OnShowLoginScreen, SayFarewell);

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
