using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>A place in the lobby or beside a table that leads to a feature. It is there exactly while it is active.</summary>
public abstract class BaseHUDButton : Pressable
{
    public required HudPlace Place { get; init; }

    /// <summary>Keeps <see cref="Show"/> and <see cref="Hide"/> from changing anything.</summary>
    public bool Hold { get; set; }

    public virtual void Show()
    {
        if (!Hold) Active = true;
    }

    public virtual void Hide()
    {
        if (!Hold) Active = false;
    }

    protected abstract void OnClick();

    protected override void OnPress() => OnClick();
}
