namespace Quillfern.GameBase.Ui;

/// <summary>Arguments for a popup. They determine the popup's class, so that it needn't be named in a call of Show.</summary>
public interface IPopupArguments<TPopup> where TPopup : BasePopup, new();

/// <summary>Manages the popups of the whole game, or those of one table.</summary>
public interface IPopupManager
{
    bool IsAPopupOpen { get; }

    void Show<TPopup>() where TPopup : BasePopup, new();
    void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new();
    void Hide<TPopup>() where TPopup : BasePopup;
    bool IsPopupOpen<TPopup>() where TPopup : BasePopup;

    /// <summary>Closes the popups in which the player is choosing another table.</summary>
    /// <returns>An action that opens the last of these popups again. Null if none was open.</returns>
    Action? PutOffChoice();
}
