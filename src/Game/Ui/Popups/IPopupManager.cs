namespace Quillfern.Game.Ui;

/// <summary>The record with which a popup is shown. It names its popup, so a call needs nothing else.</summary>
public interface IPopupArguments<TPopup> where TPopup : BasePopup, new();

/// <summary>The popups of the whole game, or those of one table.</summary>
public interface IPopupManager
{
    /// <summary>The table's; empty for the whole game.</summary>
    string GameId { get; }

    /// <summary>Whether its popups are on the screen: those of a table in the background wait.</summary>
    bool Active { get; }
    bool IsAPopupOpen { get; }

    void Show<TPopup>() where TPopup : BasePopup, new();
    void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new();
    void Hide<TPopup>() where TPopup : BasePopup;
    bool IsPopupOpen<TPopup>() where TPopup : BasePopup;

    /// <summary>The name of the popup opened last, or an empty text.</summary>
    string GetOpenPopupName();

    /// <summary>Hides those that a change of scene closes, or really all.</summary>
    void HideAllPopups(bool closeAll);
}
