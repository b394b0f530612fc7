using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>What all message popups have in common. The actions may open further popups.</summary>
public abstract record MessageParams : FleetingArguments
{
    public Text Title { get; init; }
    public Text Message { get; init; }

    /// <summary>Whether the message contains a remaining time, so that it has to be written again each second.</summary>
    public bool CountsDown { get; init; }

    /// <summary>Events after which the texts may have changed.</summary>
    public IEnumerable<IEvent> Follows { get; init; } = [];

    public bool ShowButton { get; init; } = true;

    /// <summary>The text of the button. "OK" if empty.</summary>
    public Text ButtonText { get; init; }

    /// <summary>
    /// What the button does, apart from closing the popup. Escape, Enter and Space then don't press it, since the player must have chosen
    /// this. Null if the button only closes the popup.
    /// </summary>
    public Action? ButtonAction { get; init; }

    /// <summary>Whether the popup closes when its button has been pressed.</summary>
    public bool HideOnAction { get; init; } = true;

    public bool ShowCloseButton { get; init; }

    /// <summary>Runs when the player closes the popup by the cross, by a button without <see cref="ButtonAction"/>, or by a key.</summary>
    public Action? CloseAction { get; init; }
}

public sealed record MessagePopupParams : MessageParams, IPopupArguments<MessagePopup>;

/// <summary>Arguments for an error message, which stays above messages and other popups that open later without a press.</summary>
public sealed record ErrorMessagePopupParams : MessageParams, IPopupArguments<ErrorMessagePopup>;

/// <summary>Shows a message. Further messages wait until the player has closed this one.</summary>
public class MessagePopup : BasePopup<MessageParams>
{
    private Button? m_Button;
    private Label? m_Message;

    /// <summary>Whether the popup closes when the scene changes. Only messages without any button do.</summary>
    public override bool CloseOnSceneSwitch => Arguments is { ShowButton: false, ShowCloseButton: false };

    /// <summary>Whether neither a cross nor the button only closes the message.</summary>
    public override bool DontHideOnQuit => !Arguments.ShowCloseButton && !IsButtonForClosing;

    protected override IEnumerable<IEvent> Follows => Arguments.Follows;

    /// <summary>True even if only a press on the button closes the message. Otherwise, it could cover the player's buttons during their turn.</summary>
    public override bool MakesWay => Arguments.ShowCloseButton || Arguments is { ShowButton: true, HideOnAction: true };

    public override bool Dismiss()
    {
        if (DontHideOnQuit) return false;
        OnCloseClicked();
        return true;
    }

    /// <summary>Enter and Space press the button only if it does nothing but close the message.</summary>
    protected override void ReadOn()
    {
        if (IsButtonForClosing) m_Button?.Press();
    }

    protected override bool ShowsOneByOne => true;

    /// <summary>
    /// Whether both messages have the same text, for example because two tables have closed for the same reason. The second one isn't shown
    /// then. If the second one has actions, it is always shown, since its actions may differ.
    /// </summary>
    protected override bool IsSame(MessageParams first, MessageParams second) =>
        second is { ButtonAction: null, CloseAction: null } && first.Title.Value == second.Title.Value && first.Message.Value == second.Message.Value;

    protected override Node Build() => new PopupPanel(Arguments.Title, Arguments.ShowCloseButton ? OnCloseClicked : null)
    {
        Size = new Vector2(940, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(80, 104, 80, 56),
                Spacing = 40,
                Content =
                {
                    (m_Message = new Label(Arguments.Message, TextLook.Read, 30)
                    { Name = "Message", Active = !Arguments.Message.IsEmpty, Size = new Vector2(780, 0), Wraps = true }),
                    (m_Button = new Button("ui/btn_orange", ButtonText, OkButtonClicked, 46)
                    {
                        Name = "OkButton",
                        Size = new Vector2(420, 120),
                        Active = Arguments.ShowButton,
                    }),
                },
            },
        },
    };

    protected override void OnShown()
    {
        if (Arguments.CountsDown) Hear(TimeEvents.OnSecondPassed, m_Message!.Refresh);
    }

    private bool IsButtonForClosing => Arguments is { ShowButton: true, HideOnAction: true, ButtonAction: null };

    private Text ButtonText => Arguments.ButtonText.IsEmpty ? Text.Key("OK") : Arguments.ButtonText;

    private void OkButtonClicked()
    {
        try
        {
            (Arguments.ButtonAction ?? Arguments.CloseAction)?.Invoke();
        }
        finally
        {
            if (Arguments.HideOnAction) Hide();
        }
    }

    private void OnCloseClicked()
    {
        try
        {
            Arguments.CloseAction?.Invoke();
        }
        finally
        {
            Hide();
        }
    }
}

public sealed class ErrorMessagePopup : MessagePopup
{
    public override PopupKind Kind => PopupKind.Message;
}
