using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>What message popups of all kinds show. Actions may open further popups.</summary>
public abstract record MessageParams
{
    public Text Title { get; init; }
    public Text Message { get; init; }

    public bool ShowButton { get; init; } = true;

    /// <summary>"OK" unless given.</summary>
    public Text ButtonText { get; init; }
    public Action? ButtonAction { get; init; }

    /// <summary>False: the popup stays when its button has been pressed.</summary>
    public bool HideOnAction { get; init; } = true;

    public bool ShowCloseButton { get; init; }
    public Action? CloseAction { get; init; }

    /// <summary>What it says is no longer true then.</summary>
    public Event? ClosesWith { get; init; }
}

public sealed record MessagePopupParams : MessageParams, IPopupArguments<MessagePopup>;

/// <summary>For errors, which stay above all other popups.</summary>
public sealed record ErrorMessagePopupParams : MessageParams, IPopupArguments<ErrorMessagePopup>;

/// <summary>Tells something. While one message is being read, further ones wait for their turn.</summary>
public class MessagePopup : BasePopup<MessageParams>
{
    private Button? m_Button;

    /// <summary>A message stays until it has been read. One that can't be answered goes with its scene.</summary>
    public override bool CloseOnSceneSwitch => Arguments is { ShowButton: false, ShowCloseButton: false };

    public override bool DontHideOnQuit => Arguments is { ShowCloseButton: false } and ({ ShowButton: false } or { HideOnAction: false });

    /// <summary>Escape does what the cross does or, without one, what the button does.</summary>
    public override bool Dismiss()
    {
        if (DontHideOnQuit) return false;
        if (Arguments.ShowCloseButton) OnCloseClicked();
        else OkButtonClicked();
        return true;
    }

    /// <summary>With a cross there are two answers, and the button may quit the game or open the browser.</summary>
    protected override void ReadOn()
    {
        if (!Arguments.ShowCloseButton) m_Button?.Press();
    }

    protected override bool ShowsOneByOne => true;

    /// <summary>Two tables may close for the same reason. Whoever wants an answer gets his own.</summary>
    protected override bool IsSame(MessageParams first, MessageParams second) =>
        second is { ButtonAction: null, CloseAction: null } && first.Title.Value == second.Title.Value && first.Message.Value == second.Message.Value;

    protected override void OnShown()
    {
        if (Arguments.ClosesWith is { } end) Hear(end, Hide);
    }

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
                    new Label(Arguments.Message, TextLook.Read, 30)
                    { Name = "Message", Active = !Arguments.Message.IsEmpty, Size = new Vector2(780, 0), Wraps = true },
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

    private Text ButtonText => Arguments.ButtonText.IsEmpty ? Text.Key("OK") : Arguments.ButtonText;

    private void OkButtonClicked()
    {
        try
        {
            Arguments.ButtonAction?.Invoke();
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
    public override bool IsUrgent => true;
}
