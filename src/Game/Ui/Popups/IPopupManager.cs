namespace Quillfern.Game.Ui;

/// <summary>Arguments for a popup. They name its class, so that a call to Show needs nothing else.</summary>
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
    /// <returns>An action that shows the last of them again. Null if none was open.</returns>
    Action? PutOffChoice();
}
