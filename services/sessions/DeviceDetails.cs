namespace Tarvel.Infrastructure;

/// <summary>Describes a player's device. The client sends it with its login, and analytics events quote it.</summary>
public sealed record DeviceDetails
{
    public const ushort VERSION = 1;

    /// <summary>Describes the device that this process runs on.</summary>
    public DeviceDetails()
    {
        var device = World.Current.Application.Device;
        OperatingSystem = device.OperatingSystem;
        GraphicsDeviceName = device.Graphics;
        GraphicsMemorySize = device.GraphicsMemory;
        SystemMemorySize = device.Memory;
        DeviceModel = device.Model;
        ProcessorType = device.Processor;
    }

    public DeviceDetails(NetworkReader reader)
    {
        var version = reader.ReadUInt16();
        if (version > VERSION)
            throw new InvalidDataException($"Unsupported DeviceDetails version: {version}(support up to {VERSION})");
        OperatingSystem = reader.ReadString();
        GraphicsDeviceName = reader.ReadString();
        GraphicsMemorySize = reader.ReadInt32();
        SystemMemorySize = reader.ReadInt32();
        DeviceModel = reader.ReadString();
        ProcessorType = reader.ReadString();
    }

    public string OperatingSystem { get; }

    public string GraphicsDeviceName { get; }

    /// <summary>In mebibytes.</summary>
    public int GraphicsMemorySize { get; }

    /// <summary>In mebibytes.</summary>
    public int SystemMemorySize { get; }

    public string DeviceModel { get; }

    public string ProcessorType { get; }

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(VERSION);
        writer.Write(OperatingSystem);
        writer.Write(GraphicsDeviceName);
        writer.Write(GraphicsMemorySize);
        writer.Write(SystemMemorySize);
        writer.Write(DeviceModel);
        writer.Write(ProcessorType);
    }
}
