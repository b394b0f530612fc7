using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase;

/// <summary>Explains to the player why a server has refused something, and offers the next step.</summary>
public sealed class ErrorManager : Singleton<ErrorManager>
{
    private const string BACK = "TO_THE_LOBBY";

    /// <summary>
    /// The button below a refusal by a table. Without another table, the player is in the lobby after the message. One may open while they read it.
    /// </summary>
    private static readonly Text m_Back = Text.By(static () => $"{Text.Key(GamesController.Instance.Games.Count > 0 ? "OK" : BACK)}");
    private static readonly IEvent[] m_Openings = [GamesControllerEvents.OnGameStarted];

    /// <summary>
    /// Shows why a table's server has refused something or removed the player. The player may already be in the lobby or at another table.
    /// If the cause is unknown, the popup's button restarts the game.
    /// </summary>
    public void OnSmartfoxErrorReceived(ErrorMessageObject error, Text table)
    {
        Record(error);
        PopupManager.Instance.Show(ToPopup(error.MessageCode switch
        {
            // The player may be looking at another table, so this text names the table where they have lost their seat.
            RefusalCodes.NO_SEAT when WereAway(error) => new("INACTIVE", "INACTIVE_AT_TABLE"),
            RefusalCodes.NO_SEAT when error.MessageKey != RefusalKeys.TABLE_IS_FULL => new("SEAT_IS_FREE", error.MessageKey),
            RefusalCodes.NOT_ENOUGH_CHIPS => new("NOT_ENOUGH_CHIPS_TITLE", "NOT_ENOUGH_CHIPS_AT_TABLE", BACK),
            RefusalCodes.UNKNOWN_TOKEN or RefusalCodes.NO_SEAT or RefusalCodes.DISK_FULL or RefusalCodes.DISK_FAILS => BoxOf(error),
            _ => BoxOf(error) with { Button = "RESTART", Action = ApplicationManager.Instance.RestartGame },
        }, error, table));
    }

    /// <summary>
    /// Returns the text key of a short notice for a player who has lost their seat, or null if the refusal needs a whole popup.
    /// </summary>
    public static string? BriefOf(ErrorMessageObject error) => error switch
    {
        { MessageCode: RefusalCodes.NO_SEAT, MessageKey: not RefusalKeys.TABLE_IS_FULL } => WereAway(error) ? "AWAY_TOO_LONG" : "SEAT_IS_FREE",
        { MessageCode: RefusalCodes.NOT_ENOUGH_CHIPS } => "NOT_ENOUGH_CHIPS_TITLE",
        _ => null,
    };

    /// <summary>Creates the arguments for a popup that explains a refusal. The caller shows the popup.</summary>
    public static ErrorMessagePopupParams Explain(ErrorMessageObject error) =>
        ToPopup(WordsFor(error) ?? BoxOf(error), error, error.Table.Length > 0 ? Text.Key(error.Table) : default);

    /// <summary>
    /// Whether a player has lost their seat because they were away. That is also assumed if the server gives no reason that they could read.
    /// </summary>
    private static bool WereAway(ErrorMessageObject error) =>
        error.MessageKey == LostSeats.AWAY || error.Message.Length == 0 && !LanguageManager.Instance.Knows(error.MessageKey);

    private static ErrorBox? WordsFor(ErrorMessageObject error) =>
        Features.Bring<ErrorBox>(feature => feature.WordsFor(error) is { } words ? [words] : []).FirstOrDefault();

    protected override void OnCreate() => Hear(ExternalCommunicationEvents.OnErrorReceived, OnErrorReceived);

    private void OnErrorReceived(ErrorMessageObject error)
    {
        if (error.MessageCode is RefusalCodes.MAINTENANCE or RefusalCodes.OTHER_MAINTENANCE) ExternalCommunicationManager.Instance.StopTokenWatch();
        var words = WordsFor(error);
        // During a lesson, the end of another game is no news. The end of the lesson itself has words of its own.
        if (error.MessageCode == RefusalCodes.EXPIRED && words is null && GamesController.Instance.Active?.Tournament.IsTutorial == true) return;
        Record(error);
        if (words?.Open is { } open) open();
        else PopupManager.Instance.Show(Explain(error));
    }

    private static ErrorBox BoxOf(ErrorMessageObject error) => error.MessageCode switch
    {
        RefusalCodes.OLD_CLIENT when HasStore => new("UPDATE_AVAILABLE", error.MessageKey, "UPDATE", OpenStore, Stays: true),
        RefusalCodes.OLD_CLIENT => new("UPDATE_AVAILABLE", error.MessageKey, "QUIT", ApplicationManager.Instance.QuitGame, Stays: true),
        RefusalCodes.MAINTENANCE or RefusalCodes.OTHER_MAINTENANCE =>
            new("MAINTENANCE", "MAINTENANCE_GENERIC_MESSAGE", "TRY_AGAIN", ApplicationManager.Instance.RestartGame),
        RefusalCodes.DAMAGED => new("SOMETHING_WENT_WRONG_TITLE", "SOMETHING_WENT_WRONG_MESSAGE"),
        RefusalCodes.TOO_MANY_TABLES or RefusalCodes.TOO_MANY_OF_KIND => new("SOMETHING_WENT_WRONG_TITLE", "SOMETHING_WENT_WRONG_MESSAGE", BACK),
        RefusalCodes.BANNED when HelpshiftConfigManager.HasPage(HelpPages.ALL) => new(
            "BANNED",
            "BANNED_MESSAGE",
            "GATE_HELP",
            static () => HelpshiftConfigManager.ShowPage(HelpPages.ALL),
            Stays: true,
            Close: static () => { }),
        RefusalCodes.BANNED => new("BANNED", "BANNED_MESSAGE"),
        RefusalCodes.UNKNOWN_TOKEN =>
            new("USER_ALREADY_LOGGED_IN_TITLE", "USER_ALREADY_LOGGED_IN_MESSAGE", "GO_ON_HERE", ApplicationManager.Instance.RestartGame),
        RefusalCodes.NO_APPLE_SIGN_IN => new("APPLE_SIGN_IN_UNAVAILABLE_TITLE", "APPLE_SIGN_IN_UNAVAILABLE_MESSAGE"),
        RefusalCodes.NOT_ENOUGH_CHIPS => new("NOT_ENOUGH_CHIPS_TITLE", error.MessageKey, BACK),
        RefusalCodes.NO_SEAT when error.MessageKey == RefusalKeys.TABLE_IS_FULL => new("TABLE_FULL", error.MessageKey, BACK),
        RefusalCodes.NO_SEAT => new("INACTIVE", error.MessageKey),
        RefusalCodes.EXPIRED when error.MessageKey == RefusalKeys.NOT_BEGUN => new("GAME_NOT_BEGUN", error.MessageKey, BACK),
        RefusalCodes.EXPIRED => new("GAME_EXPIRED", error.MessageKey, BACK),
        RefusalCodes.DISK_FULL => new("DISK_FULL", "DISK_FULL_MESSAGE", "TRY_AGAIN", ApplicationManager.Instance.RestartGame),
        RefusalCodes.DISK_FAILS => new("DISK_FAILS", "DISK_FAILS_MESSAGE", "TRY_AGAIN", ApplicationManager.Instance.RestartGame),
        RefusalCodes.NAME_TOO_SOON => new("NAME_CHANGE_COOLDOWN_TITLE", "NAME_CHANGE_COOLDOWN_MESSAGE"),
        RefusalCodes.NAME_FIXED => new("NAME_CHANGE_EDIT_DISABLED_TITLE", "NAME_CHANGE_EDIT_DISABLED_MESSAGE"),
        RefusalCodes.UNREADABLE => new("VALIDATION_ERROR_TITLE", "VALIDATION_ERROR_MESSAGE", Close: ShowLogin),
        _ => new(null, error.MessageKey),
    };

    private static void Record(ErrorMessageObject error) => Log.Info($"The server refuses with code {error.MessageCode}: {error.Message}");

    private static ErrorMessagePopupParams ToPopup(ErrorBox box, ErrorMessageObject error, Text table) => new()
    {
        Title = box.Title is not null ? Text.Key(box.Title) : Text.By(() => $"{Text.Key("ERROR")} {error.MessageCode}"),
        // If the game doesn't know the key of the server's text, it shows the server's own message. That is plain text, even if it contains
        // markup.
        Message = LanguageManager.Instance.Knows(box.Message) ? Text.Key(box.Message, ("TABLE", table)) : error.Message,
        ButtonText = box.Button == BACK ? m_Back : Text.Key(box.Button),
        Follows = box.Button == BACK ? m_Openings : [],
        ButtonAction = box.Action,
        HideOnAction = !box.Stays,
        ShowCloseButton = box is { Action: not null, Close: not null },
        CloseAction = box.Close,
    };

    private static bool HasStore => ApplicationManager.Instance.Config.AppUrl.Length > 0;

    private static void OpenStore() => ApplicationManager.Instance.OpenUrl(ApplicationManager.Instance.Config.AppUrl);

    private static void ShowLogin()
    {
        if (SceneLoadManager.Instance.CurrentSceneName == SceneNames.START_SCENE) GameEvents.OnShowLoginScreen.Raise();
    }
}
