namespace Quillfern.Game.Ui;

/// <summary>The record with which a popup is shown. It names its popup, so a call needs nothing else.</summary>
public interface IPopupArguments<TPopup> where TPopup : BasePopup, new();

/// <summary>The popups of the whole game, or those of one table.</summary>
public interface IPopupManager
{
    bool IsAPopupOpen { get; }

    void Show<TPopup>() where TPopup : BasePopup, new();
    void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new();
    void Hide<TPopup>() where TPopup : BasePopup;
    bool IsPopupOpen<TPopup>() where TPopup : BasePopup;

    /// <summary>Closes the popups in which the player chooses another table.</summary>
    /// <returns>Shows the last of them again. Null if there was none.</returns>
    Action? PutOffChoice();
}
